
/*
 * Logs a reported error; a level other than Error goes out as a warning.
 */
namespace Kavo::Core::AnnaloExtension {

void LogReport(const Logger& logger, const ReportableError& report) {
    logger.Log(report.LogLevel == ErrorLevel::Error ? Annalo::LogLevel::Error : Annalo::LogLevel::Warn, report.Message,
               report.Exception);
}

}  // namespace Kavo::Core::AnnaloExtension
