# Writes the resource "buildInfo": by it, events and support cards tell from which build they come.
function(git output)
    execute_process(COMMAND git ${ARGN} WORKING_DIRECTORY ${CMAKE_CURRENT_LIST_DIR} OUTPUT_VARIABLE text
                    OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
    set(${output} "${text}" PARENT_SCOPE)
endfunction()

git(number rev-list --count HEAD)
git(revision rev-parse HEAD)
git(branch rev-parse --abbrev-ref HEAD)
if(revision)
    set(file ${CMAKE_CURRENT_LIST_DIR}/../Assets/Resources/buildInfo.json)
    set(text "{ \"buildNumber\": ${number}, \"vcsRevision\": \"${revision}\", \"branch\": \"${branch}\" }\n")
    file(WRITE ${file}.new "${text}")
    # Replaces the file in one step, because a game may be starting and reading it.
    file(RENAME ${file}.new ${file})
endif()
