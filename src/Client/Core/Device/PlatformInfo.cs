namespace Public;

/// <summary>Addresses and credentials of the platform's services, as sent by the server. Never log them.</summary>
public sealed partial class PlatformInfo : Ins<PlatformInfo>
{
    public string accessToken { get; set; } = "";
    public long accountID { get; set; }
    public string gameID { get; set; } = "";
    public string clientID { get; set; } = "";
    public string chatAccount { get; set; } = "";
    public string chatPassword { get; set; } = "";
    public string chatURL { get; set; } = "";
    public string payToken { get; set; } = "";
    public string payURL { get; set; } = "";
    public string transURL { get; set; } = "";
    public string fileURL { get; set; } = "";

    public void Init()
    {
        MessageMgr.RegisterMsg<PlatformNtf>(this, OnServices);
        MessageMgr.RegisterMsg<AuthAck>(this, OnAuthorized);
        MessageMgr.RegisterMsg<UpdateTokenAck>(this, OnTokenRenewed);
    }

    void OnServices(PlatformNtf notice)
    {
        gameID = notice.gameID;
        clientID = notice.clientID;
        chatAccount = notice.chatAccount;
        chatPassword = notice.chatPassword;
        chatURL = notice.chatURL;
        payToken = notice.payToken;
        payURL = notice.payURL;
        transURL = notice.transURL;
        fileURL = notice.FileURL;
        EventMgr.FireEvent(TEventType.PlatformNtf, notice);
    }

    void OnAuthorized(AuthAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        accountID = answer.accountID;
        SetToken(answer.accessToken);
    }

    void OnTokenRenewed(UpdateTokenAck answer)
    {
        if (answer.errCode == ErrCodeSuccess && !string.IsNullOrEmpty(answer.accessToken))
            SetToken(answer.accessToken);
    }

    void SetToken(string token)
    {
        accessToken = token;
        EventMgr.FireEvent(TEventType.UpdateAccessToken, token);
    }
}
