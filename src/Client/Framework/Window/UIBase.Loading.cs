namespace UI;

public abstract partial class UIBase
{
    enum State { Empty, Loading, Loaded, Destroyed }

    [Flags]
    enum MaskRules
    {
        None = 0,
        BlockClick = 1,
        BlockDrag = 2,
        Block = BlockClick | BlockDrag,
        ClickHides = 4,
        DragHides = 8,
        RestoresZoom = 16,
    }

    State state;

    MaskRules Rules => PopPanelType switch
    {
        EPopPanelType.FullScreen or EPopPanelType.Mask => MaskRules.Block,
        EPopPanelType.PopUp => MaskRules.Block | MaskRules.ClickHides | MaskRules.DragHides | MaskRules.RestoresZoom,
        EPopPanelType.Bubble => MaskRules.ClickHides,
        EPopPanelType.Exclusive => MaskRules.BlockClick | MaskRules.ClickHides | MaskRules.RestoresZoom,
        EPopPanelType.ALLMask => MaskRules.Block | MaskRules.RestoresZoom,
        EPopPanelType.CanDragBlockClick => MaskRules.BlockClick,
        EPopPanelType.MaskClick => MaskRules.Block | MaskRules.ClickHides,
        _ => MaskRules.None,
    };

    /// <summary>Names the window and starts loading it.</summary>
    public void Initialize(string name, UIData? data)
    {
        Name = name;
        InitData = data;
        Showed = true;
        OnInit();
        Restart();
    }

    /// <summary>Loads the window if it has no root. Returns false if it has one.</summary>
    public bool Restart()
    {
        if (sceneObject != null) return false;

        // If the template is already being loaded, wait for it.
        if (!IsLoading) state = State.Empty;

        if (InitWithLoadedObj)
            OnSceneObjectLoaded(InitData!.sceneObject!);
        else
            Load();
        return true;
    }

    public bool Load()
    {
        if (sceneObject != null || assetPath == "" || IsLoading || IsDestroyed) return false;

        state = State.Loading;
        string path = WindowTemplates.PathOf(assetPath, IsDiziPanel);
        WindowTemplates.Load(path, SyncLoad, root => OnTemplateLoaded(root, path));
        return !IsDestroyed;
    }

    void OnTemplateLoaded(SceneObject? root, string path)
    {
        if (IsDestroyed || sceneObject != null)
        {
            root.Alive?.Destroy();
        }
        else if (root == null)
        {
            D.Error(SyncLoad
                ? $"UIBase Load SyncLoad, ResourceMgr.LoadSceneObject go == null, fullResPath: {path}"
                : $"Load ui fail: {path}");
            HandleLoadFailure();
        }
        else
        {
            root.SetParent(UseDefaultUIRoot ? UIMgr.UIRoot : UIMgr.UIRoot2, keepPlace: false);
            OnSceneObjectLoaded(root);
        }
    }

    void OnSceneObjectLoaded(SceneObject root)
    {
        try
        {
            SetUpRoot(root);
        }
        catch (Exception error)
        {
            Declarations.Report(this, error);
            HandleLoadFailure();
        }

        if (sceneObject == null) return;

        root.Active = Showed;
        if (IsPreUI) return;

        if (Showed) Show();
        if (DirtyFlag) Refresh();
        UILoaded?.Invoke();
    }

    void SetUpRoot(SceneObject root)
    {
        sceneObject = root;
        motion = new WindowMotion(root);
        mWidgetBase = root.Find<UIWidget>();
        popupEffect = root.Find<PopupEffectConfigurator>();
        canvas = root.Find<Canvas>();
        if (LFullScreen) root.GetOrAdd<CanvasGroup>();
        if (Showed) InitShowOrder();
        state = State.Loaded;

        canvas.Alive?.Mode = IsScreenSpaceCamera ? CanvasMode.Camera : CanvasMode.Overlay;
        if (IsScreenSpaceCamera) canvas.Alive?.Camera = GameInstance.UICamera;
        if (Rules != MaskRules.None) AddMask();

        root.Active = Showed;
        WindowTemplates.FitResolution(root, scale: this is not IMainScreen);

        var declared = Declarations.Of(GetType());
        declared.BindFields(this, root);
        eventListens = declared.BindEvents(this);
        BindCloseButtons(CloseSelf);
        OnLoad();
    }

    void AddMask()
    {
        var mask = new SceneObject("SkelnUIMask", sceneObject) { SiblingIndex = 0, Layer = sceneObject.Layer };
        mask.Add<SkelnEmpty4Raycast>();
        var layer = mask.Add<SkelnUIMaskLayer>();
        layer.BlockDrag = Rules.HasFlag(MaskRules.BlockDrag);
        layer.BlockClick = Rules.HasFlag(MaskRules.BlockClick);
        layer.AllowsWheel = HideOnZoom;
        if (Rules.HasFlag(MaskRules.DragHides))
            mask.AddListener(EventTriggerType.Drag, (_, _) => OnMaskDragged());
        if (!Rules.HasFlag(MaskRules.ClickHides)) return;

        // The mask of a bubble lets clicks through to the map, but must also detect them.
        mask.Get<HitArea>().Touchable = true;
        mask.OnClick(() => { if (motion?.HasJustOpened != true) CloseSelf(); });
    }

    // The drag continues while the closing clip plays. Without this check, every further move would close another window.
    void OnMaskDragged()
    {
        if (Showed) WndMgr.Hide();
    }

    /// <summary>Removes a window that couldn't be loaded or set up.</summary>
    void HandleLoadFailure()
    {
        Showed = false;
        RevertOrder();
        Discard();
        WndMgr.Unregister(this);
    }

    void Discard()
    {
        EventMgr.UnregisterEvent(this);
        StopUpdates();
        Declarations.Of(GetType()).DestroyWidgets(this);
        state = State.Destroyed;
        motion?.Destroy();
        sceneObject = null!;
    }

    void ReleaseZoom()
    {
        if (Rules.HasFlag(MaskRules.RestoresZoom)) EventMgr.FireEvent(TEventType.MapZoomReleased);
    }
}
