using System.Text;

/// <summary>Two logs for support and analytics: the steps of startup and login, and the messages during the login.</summary>
public static class BILogInfo
{
    /// <summary>Log of the steps.</summary>
    static readonly StringBuilder fteSB = new();

    /// <summary>Log of the messages.</summary>
    static readonly StringBuilder msgSB = new();

    public static string FTEStageParameter { get; private set; } = "";
    public static string FTEEntranceReq { get; private set; } = "";
    public static string FTEEntranceAck { get; private set; } = "";
    public static string FTEMsgInfo { get; private set; } = "";

    public static void UpdateFTEStageParameter(string text)
    {
        FTEStageParameter = $"{AddTimestamp(text)} ";
        AddFTEInfo(FTEStageParameter);
    }

    public static void UpdateFTEEntranceReq(string text) => FTEEntranceReq = $"{AddTimestamp(text)} ";
    public static void UpdateFTEEntranceAck(string text) => FTEEntranceAck = $"{AddTimestamp(text)} ";
    public static void AddFTEInfo(string? text) => fteSB.Append(text);
    public static string GetBIFTEInfo() => fteSB.ToString();
    public static void ClearBIFTEInfo() => fteSB.Clear();

    public static void UpdateMsgInfo(string text)
    {
        FTEMsgInfo = AddTimestamp(text);
        AddMsgInfo(FTEMsgInfo);
    }

    public static void AddMsgInfo(string? text) => msgSB.Append(text);
    public static string GetBIMsgInfo() => msgSB.ToString();
    public static void ClearBIMsgInfo() => msgSB.Clear();

    static string AddTimestamp(string text) => $"{Clock.UtcNow:yyyy/MM/dd HH:mm:ss}:{text}";
}
