/*
 * Supplies the fixed pool of nicknames from which simulated players are named.
 * MockPlayerDataService::CreateMockPlayers() asks for the size, draws an index that it hasn't used
 * in that call, and reads the name at that index. The pool is built once and shared by all
 * callers.
 */
#include "Kavo/Bingo/Modules/Basis/Social/Players.h"

namespace Kavo::Bingo::Social {

// The reference stays valid until the program shuts down, so callers may index into it without a
// copy.
const std::vector<std::string>& Nicknames() {
    // A local static is built on the first call, even if several threads make it at once, so code
    // that runs during static initialization can use it too. The list must not become empty, since
    // an index is drawn from its size. Enter each name just once: the draw keeps indexes apart,
    // not texts, so a name listed twice could go to two players of one call. The order doesn't
    // matter to the draw, and names can be added anywhere. The length limits how many players of
    // one call can have different names.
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

}  // namespace Kavo::Bingo::Social
