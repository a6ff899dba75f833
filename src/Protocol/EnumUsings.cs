// The values of these enumerations bear their name, so they stand without it: MarchActOccupy, not MarchAct.MarchActOccupy.
// All projects that speak of messages include this file.
global using static cspb.ActvState;
global using static cspb.BattleResult;
global using static cspb.CentralCityStatus;
global using static cspb.CoordsType;
global using static cspb.DonateType;
global using static cspb.ErrCode;
global using static cspb.FortState;
global using static cspb.HeroStatus;
global using static cspb.KickoutReason;
global using static cspb.LineupState;
global using static cspb.MailBoxType;
global using static cspb.MailTextArgType;
global using static cspb.MarchAct;
global using static cspb.OwnerType;
global using static cspb.PostListType;
global using static cspb.PvpStatus;
global using static cspb.QuestState;
global using static cspb.QuestType;
global using static cspb.RallyState;
global using static cspb.RankType;
global using static cspb.SignCategory;
global using static cspb.SignNtfOperation;
global using static cspb.SpecialAdvState;
global using static cspb.TeleportType;
global using static cspb.ThroneActStatus;
global using static cspb.ThroneStatus;
