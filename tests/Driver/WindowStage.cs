using Common;
using DeepUI;
using Skeln;
using Skeln.Localization;
using UI;

namespace Testing;

/// <summary>
/// The interface without the rest of the game: both window frameworks, timers, actions, the windows' keys, the shipped tables and texts,
/// and real input. There is no login and no server, so the test supplies a window's data.
/// </summary>
public sealed class WindowStage : GameDriver
{
    const float OpeningSeconds = .7f;

    WindowStage() { }

    /// <param name="window">Only needed for pictures.</param>
    public static void Run(Action<WindowStage> test, bool window = false) => Stage.Run(() =>
    {
        Start();
        try
        {
            test(new WindowStage());
        }
        finally
        {
            Stop();
        }
    }, window);

    /// <summary>Adds a picture to the tour of what <paramref name="open"/> has opened.</summary>
    public static void Picture(string name, Action<WindowStage> open) => Run(stage =>
    {
        open(stage);
        Tour.Add(name);
    }, window: true);

    /// <summary>Opens a popup and returns when its animation has ended. Fails if it doesn't open.</summary>
    public T OpenPanel<T>(object? data = null) where T : BasePopup => Open<T>(done => PopupManager.I.ShowPanel<T>(data, onComplete: done));

    /// <inheritdoc cref="OpenPanel"/>
    public T OpenLayer<T>(object? data = null) where T : BasePopup => Open<T>(done => PopupManager.I.ShowLayer<T>(data, onComplete: done));

    /// <inheritdoc cref="OpenPanel"/>
    public T OpenDialog<T>(object? data = null)
        where T : BasePopup => Open<T>(done => PopupManager.I.ShowDialog<T>(data, onComplete: done));

    /// <summary>Does the same for a window of the older framework.</summary>
    public T OpenWindow<T>(UIData? data = null) where T : UIBase, new()
    {
        var window = WndMgr.Show<T>(data);
        Until(() => !window.IsLoading);
        Settle();
        return window.IsShow ? window : throw NotOpened<T>();
    }

    /// <summary>Opens a template without a window class, for a widget that needs its nodes.</summary>
    public SceneObject OpenTemplate(string name) => OpenWindow<Bare>(new() { name = name }).sceneObject;

    /// <summary>Waits for a popup that was opened by something else.</summary>
    public T WaitFor<T>() where T : BasePopup
    {
        Until(() => PopupManager.I.FindPopup<T>()?.Context?.Exposure == true, what: $"{typeof(T).Name} is open");
        Settle();
        return PopupManager.I.FindPopup<T>()!;
    }

    /// <summary>Waits for opening and closing animations to end.</summary>
    public void Settle() => Seconds(OpeningSeconds);

    /// <summary>Sets up the interface in a host that is already open, such as a benchmark's.</summary>
    public static void Start()
    {
        if (Tour.Language is { } language) LocalizationMgr.SetLocalizationLanguage(language);
        ProtoBuf.PType.RegisterAll();
        EventMgr.Initialize();
        NTimer.DeInit();
        FrameUpdateMgr.Init();
        NTimer.Init();
        UIActionMgr.Init();
        InputMgr.Init();
        UIMgr.Initialize();
        WndMgr.Initialize();
        PopupManager.I.Init(Content.Load<SceneObject>("Scenes/DeepUI.xml")!.Clone());

        var backdrop = new SceneObject("Backdrop").Add<Camera>();
        backdrop.Mask = 0;
        backdrop.Clear = CameraClear.Color;
        backdrop.Background = Color.Parse("#AFC08F");
        backdrop.SceneObject.Add<MainLoop>();
    }

    public static void Stop()
    {
        PopupManager.I.DisposeAllPopup();
        WndMgr.Clear();
        WndMgr.RemoveAllProxy();
        NTimer.DeInit();
    }

    static InvalidOperationException NotOpened<T>() =>
        new($"{typeof(T).Name} didn't open.\n{string.Join('\n', Stage.Logged.Where(line => line.IsError))}");

    T Open<T>(Action<Action<bool>> show) where T : BasePopup
    {
        bool? displayed = null;
        show(result => displayed = result);
        Until(() => displayed != null);
        var popup = PopupManager.I.FindPopup<T>() ?? throw NotOpened<T>();
        Settle();
        return popup;
    }

    sealed class Bare : UIBase
    {
        public override string assetPath => InitData!.name;

        public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;
    }

    /// <summary>The parts of the game's main loop that windows need.</summary>
    sealed class MainLoop : Component
    {
        protected override void OnUpdate()
        {
            InputMgr.Update();
            UIActionMgr.Update();
            FrameUpdateMgr.RenderingUpdate(Clock.Delta);
            FrameUpdateMgr.FixedUpdate(Clock.Delta);
            WindowKeys.Update();
        }

        protected override void OnLateUpdate() => FrameUpdateMgr.LateUpdate(Clock.Delta);
    }
}
