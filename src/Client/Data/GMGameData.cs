namespace Game.Data;

/// <summary>Commands of the developer console. Only servers that were started for development accept them.</summary>
public sealed partial class GMGameData : SessionIns<GMGameData>
{
    /// <summary>Sends a command, followed by the player's id and the arguments.</summary>
    public static void SendGmCmd(string command, OnReceiveFunc? callback, params object[] arguments) =>
        Send([command, LPlayer.I.PlayerID, .. arguments], answer => callback?.Invoke(answer));

    public static void SendPlayerGmCmd(string command, params object[] arguments) => SendGmCmd(command, null, arguments);
    public static void SendPlayerGmCmdNoPlayerId(string command, params object[] arguments) => Send([command, .. arguments]);

    public static void AddVMCount(string type, int id, long count) => SendPlayerGmCmd("addasset", type, id, count);
    public static void AddLeftMoney(int seconds) => SendPlayerGmCmd("offoutput", seconds);
    public static void AddPayTotal(int count) => SendPlayerGmCmd("cmdPayTotal", count);
    public static void LevelReset() => LAdventure.I.ResetStage();

    public static void TestLocalMessagePushFromTime(float minutes) =>
        GameNotifyMgr.I.ScheduleGameNotify(1001, "Test Push", "One Monute Later Show", Clock.UtcNow.ToLocalTime().AddMinutes(minutes));

    /// <param name="callback">Gets the answer to this command, which is also shown as a toast.</param>
    static void Send(object[] arguments, Action<GMAck>? callback = null)
    {
        var request = new GMReq { args = [.. arguments.Select(word => $"{word}")] };
        MessageMgr.Ask(request, answer =>
        {
            FloatTips.FloatMsg(answer.errMsg == "" ? LocalizationMgr.Format("GM_sent", answer.strRet) : answer.errMsg);
            callback?.Invoke(answer);
        });
    }

    static void HundredStage()
    {
        Send(["hundredStage", LPlayer.I.PlayerID], _ => LevelReset());
        GrouthFundMgr.I.GetGrowthGundInfo();
    }

    static void TestRandom() => Send(["testrandom", LPlayer.I.PlayerID], JumpToAnswer);

    static void JumpToAnswer(GMAck answer)
    {
        if (answer.strRet.Split(',') is not [var x, var z]) return;

        var place = new Vector3(ConvertUtils.GetIntFromString(x) / 1000, 0, ConvertUtils.GetIntFromString(z) / 1000);
        if (!LViewportJump.IsPosVaild(place)) return;

        MainTabs.GoTo(WORLD, () => RMap.FlyTo(place, forceMoving: true));
    }
}
