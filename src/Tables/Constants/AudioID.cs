/*
 * Gives names to sound rows so that callers need not repeat bare numbers. The values are in
 * ascending order and fall into two ranges, small ids up to 54 and long ones from 15220001, with
 * gaps in both. Each value has to match a row of the table, and being constants, they are compiled
 * into the assemblies that use them, which need rebuilding after a change.
 */
namespace Cfg;

/// <summary>Rows of <see cref="CAudioList"/>.</summary>
public static class AudioID
{
    public const int SoundSceneLevelUp = 9;
    /// <summary>
    /// Also in AudioConst, as SOUND_UI_SKILL_UPGRADE.
    /// </summary>
    public const int SoundUISkillUpgrade = 29;
    /// <summary>
    /// Also in AudioConst, as SOUND_UI_CHEST_OPEN.
    /// </summary>
    public const int ChestOpen = 30;
    /// <summary>
    /// Shares its row with AudioConst.COIN_FLY, so replacing the sound in the table affects users
    /// of both names.
    /// </summary>
    public const int UiGoldIn2 = 53;
    public const int UiDiamondIn2 = 54;
    public const int RequestAllianceHelp = 15220001;
    public const int CollectRss = 15220005;
    public const int LaunchMarch = 15220013;
    public const int FightOngoing = 15220014;
    public const int LaunchRally = 15220015;
    public const int RallyStart = 15220016;
    public const int CityShieldOn = 15220017;
    public const int CityTeleport = 15220021;
    public const int TroopsReturn = 15220022;
    public const int LineUpClick = 15220027;
    public const int Claim = 15220028;
    public const int SearchClose = 15220029;
    public const int MapUnitClick = 15220030;
    public const int CameraZoomIn = 15220032;
    public const int CameraZoomOut = 15220033;
    /// <summary>
    /// The same row as CameraZoomOut. Both names select one sound, and a switch cannot have a case
    /// for each, because duplicate labels do not compile.
    /// </summary>
    public const int CityChange = 15220033;
    public const int UIGeneric = 15220034;
    public const int MapAMB = 15220040;
    public const int CityAMB = 15220041;
    public const int RallyAttack = 15220047;
    public const int FightVictory = 15220052;
    public const int FightDefeat = 15220053;
    public const int BreakingNews = 15220054;
    public const int BattlePrepareTroopsDrop = 15220056;
    public const int BattlePrepareTroopsThrow = 15220057;
    public const int CutSceneOpening = 15220058;
    public const int UiAttributeActivatedPopup = 15220059;
    public const int UibBoxKeyShimmer = 15220060;
    public const int UiCardAppointed = 15220061;
    public const int UiCardAppointedStarSingle = 15220062;
    public const int UiCardAppointedTextSlide = 15220063;
    public const int UiCardBondActivatedCrack = 15220064;
    public const int UiCardBondActivatedShimmer = 15220065;
    public const int UiCardLuckyDeal = 15220066;
    public const int UiCardLuckyFlip = 15220067;
    public const int UiCardRecruitGoldenFlip = 15220068;
    /// <summary>
    /// The number 15220069 is skipped here, so ids cannot be derived by counting on from a
    /// neighbour.
    /// </summary>
    public const int UiCardRecruitNormalFlip = 15220070;
    public const int UiCardRecruitPurpleFlip = 15220071;
    public const int RewardCommonPopUp = 15220072;
    public const int TavernRecruitSingleStart = 15220073;
    public const int TavernRecruitTenStart = 15220074;
    public const int UISpinWheel = 15220075;
}
