namespace DeepUI;

public enum UIWidgetType { WT_Null, WT_Panle, WT_Layer, WT_Dialog, WT_Other }

/// <summary>
/// Opens and closes popups on three levels: layers fill the screen, panels lie over them, dialogs over both.
/// If a popup isn't loaded yet, opening it loads its template, usually in the background.
/// </summary>
public sealed class PopupManager : Ins<PopupManager>
{
    /// <summary>The only pipeline that the game uses.</summary>
    public const string DEFAULT_PIPELINE = "DEFAULT-POPUP-PIPELINE";

    PopupController layerController = null!, panelController = null!, dialogController = null!;

    /// <summary>The levels from the top down; empty before <see cref="Init"/>.</summary>
    PopupController[] levels = [];

    public bool AnyPopup => Array.Exists(levels, level => level.AnyPopup);

    /// <summary>All requests of the current pipeline, covered or not.</summary>
    public IEnumerable<Context> Requests => levels.SelectMany(level => level.Requests);

    /// <summary>The topmost request of the highest level that has one.</summary>
    public Context? Top => levels.Select(level => level.Top).FirstOrDefault(top => top != null);

    /// <summary>Whether a popup is open that the player must answer to continue.</summary>
    public bool AnyRequiresAnswer => Array.Exists(levels, level => level.AnyRequiresAnswer);

    /// <summary>The parent nodes of all popups.</summary>
    public IEnumerable<SceneObject> Hosts => levels.Select(level => level.SceneObject);

    public bool AnyLayer => layerController.Alive?.AnyPopup == true;

    /// <summary>Whether the top popup of a level needs a mask, which blocks clicks on the UIBase windows below.</summary>
    public bool AnyMasked => Array.Exists(levels, level => level.TopOverlay == PopupOverlayType.Mask);

    /// <summary>The root has the children "LayerUI", "PanelUI" and "DialogUI", as in the template "Scenes/DeepUI".</summary>
    public void Init(SceneObject? deepUIRoot, string defaultPipeline = DEFAULT_PIPELINE)
    {
        if (deepUIRoot == null) return;

        deepUIRoot.Transform.LocalPosition = Vector3.Zero;
        deepUIRoot.KeepOnLoad();

        layerController = Level<PopupLayerController>("LayerUI", "PopupLayer", distance: 100);
        panelController = Level<PopupDialogController>("PanelUI", "PopupPanel", distance: 70);
        dialogController = Level<PopupDialogController>("DialogUI", "PopupDialog", distance: 40);
        levels = [dialogController, panelController, layerController];
        panelController.DecorateInteractionMask(layerController);
        dialogController.DecorateInteractionMask(panelController);
        layerController.OnEmptyStateChange = UpdateMainCameraEnable;

        var columns = deepUIRoot.Add<Columns>();
        columns.Init(layerController, panelController);
        foreach (var level in levels) level.Columns = columns;

        T Level<T>(string node, string sortingLayer, float distance) where T : PopupController, new()
        {
            var controller = deepUIRoot.Child(node).Add<T>();
            controller.Init(Layers.SortingIndex(sortingLayer), distance, loadAtOnce: false, defaultPipeline);
            return controller;
        }
    }

    public void RegistryPipelines(params IReadOnlyList<string> pipelines) =>
        Array.ForEach(levels, level => level.RegistryPipelines(pipelines));

    /// <summary>
    /// <paramref name="onComplete"/> is called with true once the popup is displayed, or with false if the request has to wait or fails.
    /// Don't rely on it if the popup may be closed or covered before it appears.
    /// </summary>
    public void ShowLayer<T>(
        object? data = null, string? pipeline = null, Priority priority = Priority.High, Action<bool>? onComplete = null)
        where T : BasePopup
    {
        var level = LevelBesideList(layerController, typeof(T));
        Show(level, typeof(T), data, pipeline, priority, onComplete, args: []);
    }

    /// <inheritdoc cref="ShowLayer"/>
    public void ShowPanel<T>(
        object? data = null, string? pipeline = null, Priority priority = Priority.High, Action<bool>? onComplete = null)
        where T : BasePopup
    {
        var level = PanelLevelOf(typeof(T));
        Show(level, typeof(T), data, pipeline, priority, onComplete, args: []);
    }

    /// <inheritdoc cref="ShowLayer"/>
    public void ShowDialog<T>(
        object? data = null, string? pipeline = null, Priority priority = Priority.High, Action<bool>? onComplete = null)
        where T : BasePopup
    {
        var level = LevelBesideList(dialogController, typeof(T));
        Show(level, typeof(T), data, pipeline, priority, onComplete, args: []);
    }

    /// <summary>Opens a popup on the level that its class declares. The popup builds its data from <paramref name="args"/>.</summary>
    public void Show(Type? classType, string? pipeline, Priority priority, Action<bool>? onComplete, params object[] args)
    {
        if (classType == null) return;

        var controller = Declarations.Of(classType).Popup?.Level switch
        {
            UIWidgetType.WT_Layer => layerController,
            UIWidgetType.WT_Panle => panelController,
            UIWidgetType.WT_Dialog => dialogController,
            _ => null,
        };
        if (controller == null)
            D.Error($"The widget is not regist: {classType.Name}");
        else
            Show(controller, classType, null, pipeline, priority, onComplete, args);
    }

    /// <summary>Returns the popup of that class if it is loaded and on top of a level.</summary>
    public BasePopup? FindPopup(Type type) => levels.Select(level => level.FindPopup(type)).FirstOrDefault(popup => popup != null);

    /// <inheritdoc cref="FindPopup(Type)"/>
    public T? FindPopup<T>() where T : BasePopup => FindPopup(typeof(T)) as T;

    /// <summary>Whether a loaded popup of that class is on top of a level.</summary>
    public bool IsOnTop<T>() where T : BasePopup => FindPopup<T>() != null;

    /// <summary>
    /// Passes new data to an open popup, which keeps it even if another popup covers it later. Returns false if the popup isn't open or
    /// another one of its level covers it; the caller may open it then.
    /// </summary>
    public bool UpdateData<T>(object? data = null) where T : BasePopup
    {
        if (FindPopup<T>() is not { Context: { } request } open || open is HistoricPopup { IsShow: false })
            return false;

        if (data != null) request.Refresh(data);
        open.OnDataUpdated(data);
        return true;
    }

    /// <summary>The loaded popup of that class, shown or not.</summary>
    public BasePopup? FindPopupFromPool(Type type) =>
        levels.Select(level => level.FindPopupFromPool(type)).FirstOrDefault(popup => popup != null);

    /// <inheritdoc cref="FindPopupFromPool(Type)"/>
    public T? FindPopupFromPool<T>() where T : BasePopup => FindPopupFromPool(typeof(T)) as T;

    public int FindPopupCountExceptType(Type? type)
    {
        int count = 0;
        foreach (var level in levels) count += level.FindPopupCountExceptType(type);
        return count;
    }

    public int FindPopupCountExceptType<T>() => FindPopupCountExceptType(typeof(T));

    /// <summary>Closes the popup, but only if it is on top of a level.</summary>
    public bool ClosePopup<T>() where T : BasePopup => IsOnTop<T>() && Array.Exists(levels, level => level.ClosePopup<T>());

    /// <summary>Closes the request, even if other popups cover it.</summary>
    public bool ClosePopup(Context context) => Array.Exists(levels, level => level.ClosePopup(context));

    /// <summary>Closes all requests for this popup except the one that it shows, or showed last.</summary>
    internal void CloseCovered(BasePopup popup)
    {
        foreach (var level in levels) level.CloseCovered(popup);
    }

    /// <summary>Closes the topmost dialog of the class, covered or not.</summary>
    public bool ClearDialog<T>() where T : BasePopup => dialogController.ClosePopup<T>();

    public bool ClearPanel<T>() where T : BasePopup => panelController.ClosePopup<T>();

    public bool ClearLayer<T>() where T : BasePopup => layerController.ClosePopup<T>();

    public void ClearAllDialog(Action<bool>? onComplete = null) => dialogController.ClearAllPopup(onComplete);

    /// <summary>Clears the dialogs, then the panels.</summary>
    public void ClearAllPanel(Action<bool>? onComplete = null) => ClearAllDialog(_ => panelController.ClearAllPopup(onComplete));

    /// <summary>Clears all three levels, from the top down.</summary>
    public void ClearAllLayer(Action<bool>? onComplete = null)
    {
        UIMgr.ShowUIRoot();
        ClearAllPanel(_ => layerController.ClearAllPopup(hidden =>
        {
            // A layer may have opened while the panels were closing, and then been cleared with the others.
            if (!AnyLayer) UIMgr.ShowUIRoot();
            onComplete?.Invoke(hidden);
        }));
    }

    public void ClearAllDeepUI() => ClearAllLayer();

    /// <summary>Clears all levels and destroys every loaded popup.</summary>
    public void DisposeAllPopup(Action? onComplete = null) => ClearAllLayer(_ =>
    {
        foreach (var level in levels) level.DisposeAllPopup();
        onComplete?.Invoke();
    });

    /// <summary>Drops the requests of the current pipeline and switches to another one.</summary>
    public void ClearAllPopup(string targetPipeline, Action<bool>? onComplete = null) =>
        SwitchPipeline(targetPipeline, clear: true, onComplete);

    /// <summary>Switches to another pipeline. The panels and dialogs of the current one are kept until it returns.</summary>
    public void PackageAllPopup(string targetPipeline, Action<bool>? onComplete = null) =>
        SwitchPipeline(targetPipeline, clear: false, onComplete);

    /// <summary>Displays the top request of each level, as needed after a switch to another pipeline.</summary>
    public void ReleaseAllPopup(Action<bool>? onComplete = null) =>
        dialogController.ReleaseAllPopup(_ => layerController.ReleaseAllPopup(_ => panelController.ReleaseAllPopup(onComplete)));

    /// <summary>Closes the top popups of each level as long as their class matches.</summary>
    public void CloseTopWhile(Predicate<Type> isMeant)
    {
        foreach (var level in levels) level.CloseTopWhile(isMeant);
    }

    /// <summary>Passes the back key to the top popup of the highest level that displays one. Returns false if there is none.</summary>
    public bool PopBack() => Array.Exists(levels, level => level.PopBack(force: true));

    /// <summary>Passes the Enter key to the top popup of the highest level that displays one. Returns false if there is none.</summary>
    public bool Enter() => Array.Exists(levels, level => level.Enter());

    /// <summary>Closes the top panels as long as they belong to a tab and have no mask. They would cover the next screen.</summary>
    public void CloseSheets() => panelController.CloseTopWhile(type =>
        FindPopupFromPool(type)?.OverlayType == PopupOverlayType.None && TabWindows.IsOverTab(type));

    public void SetPanelMaskDisableing(bool disablePanelMask)
    {
        if (disablePanelMask)
            panelController.DisableMask();
        else
            panelController.EnabelMask();
    }

    public void PreLoadLayerPopup<T>(Action<bool>? onComplete = null) where T : BasePopup => layerController.PreLoadPopup<T>(onComplete);

    public void PreLoadPanelPopup<T>(Action<bool>? onComplete = null) where T : BasePopup => panelController.PreLoadPopup<T>(onComplete);

    public void PreLoadDialogPopup<T>(Action<bool>? onComplete = null) where T : BasePopup => dialogController.PreLoadPopup<T>(onComplete);

    PopupController PanelLevelOf(Type classType)
    {
        bool isNews = Declarations.Of(classType).Popup?.IsNews == true;
        return isNews && dialogController.AnyPopup ? dialogController : panelController;
    }

    /// <summary>
    /// On a wide screen without dialogs, returns the panel level for a popup that can stand beside an open one, regardless of its usual
    /// level: a layer would close the panels beside the list, and a dialog would cover both columns.
    /// </summary>
    PopupController LevelBesideList(PopupController usual, Type classType)
    {
        if (!Screen.IsWide || dialogController.AnyPopup) return usual;

        bool isListOpen = Declarations.Of(classType).Lists.Any(list => FindPopup(list) != null);
        return isListOpen ? panelController : usual;
    }

    void Show(
        PopupController level, Type classType, object? data, string? pipeline, Priority priority, Action<bool>? onComplete, object[] args)
    {
        Columns.CloseReplaced(level, classType);

        // Close these first, since some layers open a panel beside themselves immediately.
        if (level == layerController) CloseSheets();

        level.ShowPopup(classType, data, pipeline, priority, onComplete, args);
        EventMgr.FireEvent(TEventType.UIOpening, classType.Name);
    }

    /// <summary>Turns off the current tab's camera while a layer hides the tab.</summary>
    static void UpdateMainCameraEnable(bool isVisible) => SceneManager.I.EnableCamera(WndMgr.MainScreen?.CurrentTabKey ?? "", isVisible);

    void SwitchPipeline(string target, bool clear, Action<bool>? onComplete)
    {
        UIMgr.ShowUIRoot();
        dialogController.PackageAllPopup(target, _ => SwitchPanels(), clear);

        void SwitchPanels() =>
            panelController.PackageAllPopup(target, _ => layerController.PackageAllPopup(target, onComplete, clear: true), clear);
    }
}
