namespace Script.Logo;

/// <summary>How far the login has come. The network-error mark shows the number.</summary>
public enum LoginProgress { None, EntranceFetched, GatewayConnected, AuthSucceed, GameServerLoginSucceed }

/// <summary>The first screen, which returns for every login. Without one, all its operations do nothing.</summary>
public sealed partial class LogoLoading : Component
{
    /// <summary>The bar creeps up to here by itself, a point for each frame that is drawn.</summary>
    const int MaxFakeProgress = 90;

    const float CreepSeconds = 1 / 60f;

    static float fakeProgress;
    static float lastCreep;
    static DateTime loadingBeginTime;
    static bool isLoadingTimeTold;

    public Slider m_Slider;
    public Text m_Label;
    public Text m_VersionText;

    /// <summary>Whether the bar shows a label that others have given it. Meanwhile it doesn't creep on by itself.</summary>
    bool showsOwnLabel;

    public static LogoLoading? ins { get => field.Alive; private set; }

    public static LoginProgress LoginProgress { get; set; }

    /// <summary>From 0 to 100. A value that the bar has crept past is ignored.</summary>
    public static float Progress
    {
        get => ins.Alive?.m_Slider.Value ?? 0;
        set
        {
            if (value >= fakeProgress) UpdateLoading(value);
        }
    }

    /// <param name="label">Isn't shown: the bar starts with its percentage.</param>
    /// <param name="issinglelogo">Whether the bar is shown.</param>
    public static void ShowLoading(float progress, bool resetFakeProgress = true, string label = "", bool issinglelogo = true)
    {
        if (ins == null) return;

        ins.SceneObject.Active = true;
        if (resetFakeProgress) ClearFakeProgress();
        if (resetFakeProgress || progress > fakeProgress) UpdateLoading(progress);
        ins.m_Slider.SceneObject.Active = issinglelogo;
        if (progress == 0) loadingBeginTime = Clock.UtcNow;
    }

    /// <summary>Without a label the percentage is shown. With one the bar stops creeping, until the next update without.</summary>
    public static void UpdateLoading(float progress, string label = "")
    {
        if (ins == null) return;

        ins.showsOwnLabel = label != "";
        ins.m_Slider.Value = progress;
        ins.m_Label.Value = ins.showsOwnLabel ? label : $"{(int)progress}%";
    }

    /// <summary>Called when a stage of the login is through. The first time it tells the server how long that has taken.</summary>
    public static void OnFull()
    {
        if (ins == null || isLoadingTimeTold) return;

        isLoadingTimeTold = true;
        MessageMgr.Send(new FTEDetailReq { stageName = "0-0", sec = (int)(Clock.UtcNow - loadingBeginTime).TotalSeconds });
        ClearFakeProgress();
    }

    public static void HideLoading(bool isDestory = false)
    {
        ins.Alive?.SceneObject.Active = false;
        if (isDestory) ins.Alive?.SceneObject.Destroy(after: 1);
        LogoLoadFail.isStopIEnum = true;
        LoginProgress = LoginProgress.None;
    }

    public static void ClearFakeProgress() => fakeProgress = 0;

    public static void ClearProgress()
    {
        ClearFakeProgress();
        Progress = 0;
        LoginProgress = LoginProgress.None;
    }

    /// <summary>Without a code it shows the <see cref="LoginProgress"/>.</summary>
    public static void ToggleNetworkErrorMark(bool show, string? codeStr = null)
    {
        if (ins == null) return;

        var mark = ins.SceneObject.Child("Disconnected");
        mark.Active = show;
        if (show)
            mark.Get<Text>("Code").Value = string.IsNullOrEmpty(codeStr) ? $"{(int)LoginProgress}" : codeStr;
    }

    public static void ShowVerInfo(string resBuildInfo)
    {
        string program = $"VERSION:{AppInfo.Version}.{PlatformUtils.GetVersionCode()}";
        ins.Alive?.m_VersionText.Value = resBuildInfo == "" ? program : $"{program}\nRES_BUILD:{resBuildInfo}";
    }

    protected override void OnCreate()
    {
        ins.Alive?.SceneObject.Destroy();
        ins = this;
        SceneObject.KeepOnLoad();
        LoginProgress = LoginProgress.None;
        SceneObject.Get<Text>("Title").Value = BuildSettings.Get("game_title");
        ShowVerInfo(HotPatches.resBuildInfo);
        WireMessage();
        PlaceCanvas();
    }

    protected override void OnUpdate()
    {
        App.Hurries = !Message.Active;
        Creep();
        RotateTips();
    }

    protected override void OnDisable() => App.Hurries = false;

    /// <summary>Puts it over the main screen, which is built behind it, and under the panels and message boxes of the login.</summary>
    void PlaceCanvas()
    {
        var canvas = SceneObject.Get<Canvas>();
        canvas.Camera = GameInstance.UICamera;
        canvas.Mode = canvas.Camera == null ? CanvasMode.Overlay : CanvasMode.Camera;
        canvas.PlaneDistance = 90;
        canvas.SortingLayer = Layers.Sorting("PopupLayer");
        canvas.SortingOrder = short.MaxValue;
    }

    void Creep()
    {
        bool standsStill = fakeProgress >= MaxFakeProgress || showsOwnLabel || Message.Active;
        if (standsStill || Clock.RealTime - lastCreep < CreepSeconds) return;

        lastCreep = Clock.RealTime;
        if (m_Slider.Value > fakeProgress)
            fakeProgress = m_Slider.Value;
        else
            UpdateLoading(++fakeProgress);
    }
}
