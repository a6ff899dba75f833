namespace Script.Logo;

/// <summary>Steps of the login. By default, the network-error mark shows the number of the last one completed.</summary>
public enum LoginProgress { None, EntranceFetched, GatewayConnected, AuthSucceed, GameServerLoginSucceed }

/// <summary>The loading screen, shown at the start and again for every login. Without one, its static methods show nothing.</summary>
public sealed partial class LogoLoading : Component
{
    /// <summary>Limit up to which the bar advances automatically, by one point at a time.</summary>
    const int MaxFakeProgress = 90;

    const float FakeProgressInterval = 1 / 60f;

    static float fakeProgress;
    static float lastFakeProgressTime;
    static DateTime loadingBeginTime;
    static bool isLoadingTimeSent;

    public Slider m_Slider;
    public Text m_Label;
    public Text m_VersionText;

    /// <summary>Whether the bar shows a caller's label instead of the percentage. Meanwhile, it doesn't advance automatically.</summary>
    bool hasCustomLabel;

    public static LogoLoading? ins { get => field.Alive; private set; }

    public static LoginProgress LoginProgress { get; set; }

    /// <summary>From 0 to 100. Setting a value below the automatic progress has no effect.</summary>
    public static float Progress
    {
        get => ins.Alive?.m_Slider.Value ?? 0;
        set
        {
            if (value >= fakeProgress) UpdateLoading(value);
        }
    }

    /// <param name="label">Ignored.</param>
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

    /// <summary>
    /// Shows the label, or the percentage if there is none. A label stops the bar's automatic progress until the next update without one.
    /// </summary>
    public static void UpdateLoading(float progress, string label = "")
    {
        if (ins == null) return;

        ins.hasCustomLabel = label != "";
        ins.m_Slider.Value = progress;
        ins.m_Label.Value = ins.hasCustomLabel ? label : $"{(int)progress}%";
    }

    /// <summary>
    /// Reports to the server how long ago <see cref="ShowLoading"/> was last called with 0. Sent once per process. The local server
    /// ignores it.
    /// </summary>
    public static void ReportLoadingTime()
    {
        if (ins == null || isLoadingTimeSent) return;

        isLoadingTimeSent = true;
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

    /// <summary>Shows or hides the mark for network errors. Without a code, it displays the <see cref="LoginProgress"/>.</summary>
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
        BindMessageButtons();
        PlaceCanvas();
    }

    protected override void OnUpdate()
    {
        App.IsUncapped = !Message.Active;
        AdvanceFakeProgress();
        RotateTips();
    }

    protected override void OnDisable() => App.IsUncapped = false;

    /// <summary>
    /// Places the screen above the main screen, which is built behind it, and below the panels and message boxes of the login.
    /// </summary>
    void PlaceCanvas()
    {
        var canvas = SceneObject.Get<Canvas>();
        canvas.Camera = GameInstance.UICamera;
        canvas.Mode = canvas.Camera == null ? CanvasMode.Overlay : CanvasMode.Camera;
        canvas.PlaneDistance = 90;
        canvas.SortingLayer = Layers.SortingIndex("PopupLayer");
        canvas.SortingOrder = short.MaxValue;
    }

    void AdvanceFakeProgress()
    {
        bool standsStill = fakeProgress >= MaxFakeProgress || hasCustomLabel || Message.Active;
        if (standsStill || Clock.RealTime - lastFakeProgressTime < FakeProgressInterval) return;

        lastFakeProgressTime = Clock.RealTime;
        if (m_Slider.Value > fakeProgress)
            fakeProgress = m_Slider.Value;
        else
            UpdateLoading(++fakeProgress);
    }
}
