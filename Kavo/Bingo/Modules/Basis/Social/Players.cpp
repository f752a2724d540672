#include "Kavo/Bingo/Modules/Basis/Social/Players.h"

#include "Kavo/Bingo/Modules/Basis/Social/SocialAssetPathProvider.h"

namespace Kavo::Bingo::Social {

const std::vector<std::string>& Nicknames() {
    static const std::vector<std::string> names{
        "LuckyDucky", "DaubOrDie",  "BingoNinja", "MegaDaubz",  "BingoQueen", "NumberNerd",  "CardShark",  "BingoFever",
        "DaubZilla",  "BlottoKing", "RowRoller",  "ChipChamp",  "DaubDynamo", "Dabville",    "DotMatrix",  "RowRoyale",
        "BlobSquad",  "DaubDaddy",  "BlotQueen",  "LineRider",  "GridLord",   "InkBlaster",  "DotDealer",  "SplatKing",
        "MarkMeDown", "NeonMarker", "GlowStick",  "FlashDaub",  "StarDauber", "MoonMarker",  "SunSpotter", "NebulaNerd",
        "RocketDaub", "BlazeBingo", "FireDauber", "IceMarker",  "FrostBite",  "SnowDaub",    "WindRunner", "TidalDaub",
        "ReefRider",  "GoldDigger", "RubyRunner", "EmeraldEye", "JadeMaster", "OpalOutlaw",  "AmberGlow",  "GarnetGuru",
        "PeakPlayer", "CanyonKid",  "DuneBuggy",  "CactusCard", "SageSniper", "MesaMaster",  "GulchGamer", "PathFinder",
        "ScoutDaub",  "RangerDaub", "WildWest",   "OutlawDaub", "BroncoBlot", "RancherRick", "SaddleUp",   "BarnBuster",
        "HayDaub",    "FieldGoal",  "GardenGuru", "BloomBingo", "LeafLover",  "BarkBoss",    "AcornAce",   "PineCone",
        "OakOutlaw",  "CedarChamp", "FernFrenzy", "BushBingo",  "MosaicMike", "OrbitOllie",  "AnchorAndy", "OasisOscar",
        "MeadowMark", "VineVictor", "DaubKing",   "BingoStar",  "GridNinja",  "PixelDaub",   "NeonFenra",  "CosmicDot",
        "TurboBlot",  "NitroMark",  "StormDaub",  "WaveRider",  "CoralKing",  "PearlDaub",   "PirateDot",  "DiamondDot",
        "CrystalDot", "TopazDaub",  "QuartzKing", "CliffDaub",  "DesertFox",  "SandPiper",   "TrailDaub",  "RidgeKing",
        "SpurDaub",   "RodeoKing",  "BootDaub",   "HayBaler",   "VineDaub",   "ThornKing",   "PetalDaub",  "TrunkDaub",
        "TwigDaub",   "MapleKing",  "BirchDaub",  "ElmKing",    "PalmDaub",   "BambooDot",   "MossDaub",   "ShrubKing",
        "HedgeDaub",  "SeedDaub",   "BoltDaub",   "FluxBingo",  "VortexDot",  "PulseDaub",   "EchoDaub",   "SonicBlot",
        "ZenDauber",  "AlphaDaub",  "BetaFenra",  "GammaDot",   "DeltaDaub",  "OmegaDot",    "NovaDaub",   "QuantumDot",
        "PlasmaBlot", "PhotonDot",  "NeutronDot", "ProtonDaub", "IonFenra",   "AtomDaub",    "FusionDot",  "SparkDaub",
        "EmberDot",   "CinderDaub", "AshFenra",   "SootDaub",   "CoalKing",   "FlintDaub",   "SteelDot",   "IronDaub",
        "CopperDot",  "BrassDaub",  "ZincFenra",  "TinDaub",    "LeadDot",    "GoldDaub",    "PlatinDot",  "NickelDaub",
        "CobaltDot",  "TitanDaub",  "ChromeDot",  "OnyxDaub",   "SlateFenra", "GraniteDot",  "MarbleDaub", "BasaltDot",
        "PumiceDaub", "ShaleKing",  "ChalkDaub",  "ClayFenra",  "SiltDaub",   "LoamDot",     "PeatDaub",   "MulchKing",
        "BarkDaub",   "CorkFenra",  "FiberDaub",  "ThreadDot",  "YarnDaub",   "SilkFenra",   "WoolDaub",   "VelvetDot",
        "SatinDaub",  "LinenKing",  "CanvasDaub", "DenimFenra", "TweedDaub",  "FlannelDot",  "SuedeDaub",  "PlaidKing",
        "StripeDaub", "PolkaDot",   "CheckDaub",  "SwirlyDot",  "ZigZagDaub"};
    return names;
}

const std::vector<std::string>& AvatarIds() {
    static const auto ids = [] {
        std::vector<std::string> made;
        for (int i = 1; i <= 19; i++) {
            made.push_back("Avatar" + std::to_string(i));
        }
        return made;
    }();
    return ids;
}

const std::vector<std::string>& Countries() {
    static const auto countries = [] {
        static constexpr std::string_view codes =
            "AD AE AF AG AL AM AO AR AT AU AZ BA BB BD BE BF BG BH BI BJ BN BO BR BS BT BW BY BZ CA CD CF CG CH CI CL "
            "CM CN CO CR CU CV CY CZ DE DJ DK DM DO DZ EC EE EG ER ES ET FI FJ FM FR GA GB GD GE GH GM GN GQ GR GT GW "
            "GY HN HR HT HU ID IE IL IN IQ IR IS IT JM JO JP KE KG KH KI KM KN KP KR KW KZ LA LB LC LI LK LR LS LT LU "
            "LV LY MA MC MD ME MG MH MK ML MM MN MR MT MU MV MW MX MY MZ NA NE NG NI NL NO NP NR NZ OM PA PE PG PH PK "
            "PL PT PW PY QA RO RS RU RW SA SB SC SD SE SG SI SK SL SM SN SO SR SS ST SV SY SZ TD TG TH TJ TL TM TN TO "
            "TR TT TV TZ UA UG US UY UZ VC VE VN VU WS YE ZA ZM ZW";
        std::vector<std::string> made{"tambo"};
        for (std::size_t i = 0; i < codes.size(); i += 3) {
            made.emplace_back(codes.substr(i, 2));
        }
        return made;
    }();
    return countries;
}

// Countries have emoji, which are letters of their own for the two of the code.
std::string SocialAssetPathProvider::GetFlagPath(const std::string& flagId) const {
    if (flagId.size() != 2 || !std::ranges::all_of(flagId, [](char c) { return c >= 'A' && c <= 'Z'; })) {
        return "Art/Social/Flags/" + flagId;
    }
    std::string flag;
    for (char letter : flagId) {
        flag += "\xF0\x9F\x87";
        flag += static_cast<char>(0xA6 + (letter - 'A'));
    }
    return flag;
}

}  // namespace Kavo::Bingo::Social
