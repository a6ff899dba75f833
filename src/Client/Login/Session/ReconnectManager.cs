namespace UI;

/// <summary>Why <see cref="TEventType.TryReconnect"/> is fired.</summary>
public enum ReconnectEnum { None, HeartBeatTimeout, KickoutIsOtherLogin, SeverBreak, SeverBreakReally, FakeConnect }

/// <summary>Owns the mark that holds off all touches while the game waits for its server, and answers a lost connection.</summary>
public sealed class ReconnectManager : Ins<ReconnectManager>
{
    static readonly string template = ResourceDict.UIWndQ5R8("Reconnect/Reconnect");

    SceneObject? reconnectRes;

    public void Init() => EventMgr.RegisterEvent(TEventType.TryReconnect, OnTryReconnect, this);
    public void UnInit() => EventMgr.UnregisterEvent(this);

    public void ShowNetReconnectMark(bool show)
    {
        ShowWaitingMark(show);
        EventMgr.FireEvent(TEventType.ReconnectInfoPanel, show);
    }

    /// <summary>The same mark, without telling anybody.</summary>
    public void ShowWaitingMark(bool show)
    {
        if (show && reconnectRes == null) reconnectRes = ResourceMgr.LoadSceneObject(template);
        reconnectRes.Alive?.Active = show;
    }

    /// <summary>Removes the mark. The next show loads it anew.</summary>
    public void Unload()
    {
        reconnectRes.Alive?.Destroy();
        reconnectRes = null;
    }

    void OnTryReconnect(ReconnectEnum reason)
    {
        Log.Info($"TryReconnect: {reason}");
        if (reason is not (ReconnectEnum.KickoutIsOtherLogin or ReconnectEnum.SeverBreak))
            ShowNetReconnectMark(reason == ReconnectEnum.FakeConnect);

        if (reason is ReconnectEnum.HeartBeatTimeout or ReconnectEnum.SeverBreak)
            PlatformUtility.RestartGame();
        else if (reason == ReconnectEnum.KickoutIsOtherLogin)
            GameNetUtils.OtherDeviceLogin();
        else if (reason == ReconnectEnum.SeverBreakReally)
            UIMsgBox.PushNetDisconnectBox();
    }
}
