/*
 * Names the ids of news messages, which fall into three number ranges: 17431, 17432 and 17433,
 * each followed by three digits. The first has gaps, the second runs from 001 to 021 without any,
 * and the third has a single id.
 */
namespace Config;

public static class NewsID
{
    public const int CycleState = 17431001;
    public const int RepeatLastLaunch = 17431002;
    public const int TransitionPhaseCountDown = 17431008;
    public const int SpecialAnnouncement = 17431009;
    public const int IndividualTopFive = 17431101;
    public const int AllianceTopFive = 17431102;
    public const int IndividualMaxRankAscend = 17431103;
    public const int AllianceMaxRankAscend = 17431104;
    public const int IndividualMaxRankDescend = 17431105;
    public const int AllianceMaxRankDescend = 17431106;
    public const int HordeRank = 17431107;
    /// <summary>
    /// ActivityTwo, 17432013, is a separate id in the second range. Code that handles both must
    /// test for both; the same goes for SpecialAnnouncement and SpecialAnnouncementTwo.
    /// </summary>
    public const int Activity = 17431207;
    public const int HordeLeaderTemp = 17432001;
    public const int TrainLeaveHorde = 17432002;
    public const int TrainArriveRelay = 17432003;
    public const int TrainLeaveRelay = 17432004;
    public const int TrainArriveLaunchPad = 17432005;
    public const int RallyConvoyCreated = 17432006;
    public const int RallyConvoyBeAttacked = 17432007;
    public const int RallyConvoyRerouted = 17432008;
    public const int SatelliteMessage = 17432009;
    public const int AllianceCreated = 17432010;
    public const int AllianceDisband = 17432011;
    public const int NpcBoosAppear = 17432012;
    public const int ActivityTwo = 17432013;
    public const int TransitionPhaseBegin = 17432014;
    public const int NewTrain = 17432015;
    public const int GiftTimer = 17432016;
    public const int RelayBattleBegin = 17432017;
    public const int RelayBattleResult = 17432018;
    public const int SpecialAnnouncementTwo = 17432019;
    public const int Victory = 17432020;
    /// <summary>
    /// The last id of the unbroken run; the next free number in this range is 17432022.
    /// </summary>
    public const int Defeat = 17432021;
    public const int Ads = 17433001;
}
