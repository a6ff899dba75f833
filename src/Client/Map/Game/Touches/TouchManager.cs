using Skeln.Map;

namespace Skeln;

/// <summary>Provides the touches for the map. Each is checked for UI elements once, when the map first reads it.</summary>
public static class TouchManager
{
    /// <summary>Objects at the position being checked, from top to bottom.</summary>
    static readonly List<SceneObject> hits = [];

    static readonly int uiLayer = Layers.Number("UI");
    static ITouchManagerImpl? source;

    /// <summary>0 without a source, and while the map isn't visible.</summary>
    public static int touchCount => IsMapVisible ? source?.touchCount ?? 0 : 0;

    public static int deviceTouchCount => source?.deviceTouchCount ?? 0;

    /// <summary>
    /// Whether the scroll keys currently control the map. While a window is open, they only do so where the map could be dragged with the
    /// mouse, and over UI elements that stand on the land, such as the commands of a line-up.
    /// </summary>
    public static bool AcceptsScrollKeys
    {
        get
        {
            if (!IsMapVisible || MapCameraMgr.GetGlobalAction<CameraDrag>() is not { on: true }) return false;

            UIInput.FindHits(Input.Pointer, hits);
            var top = hits.FirstOrDefault();
            return !BlocksDrag(Input.Pointer, top) || IsWorldSpaceUI(top) || UIHelper.CheckUIOpenCountExceptUIMain();
        }
    }

    static bool IsMapVisible => MapMgr.MapCamera.Alive is not { Enabled: false };

    /// <param name="impl">The source of the touches; null for those of the window.</param>
    public static void Init(ITouchManagerImpl? impl = null) => source = impl ?? new HostInput();

    public static void RegisterTouch() => source?.RegisterTouch();
    public static void UnRegisterTouch() => source?.UnRegisterTouch();
    public static void ClearTouches() => source?.ClearTouches();

    public static ITouch GetTouch(int index)
    {
        var touch = source!.GetTouch(index);
        ClassifyTouch(touch);
        return touch;
    }

    /// <summary>Adds all touches, except those whose clicks and drags are both blocked by the UI.</summary>
    public static void GetTouchesForMap(List<IMapTouch> touches)
    {
        for (int i = 0; i < touchCount; i++)
            if (GetTouch(i) is { } touch && !(touch.blockUIClick && touch.blockUIDrag)) touches.Add(touch);
    }

    /// <summary>Whether the UI prevents clicks at this position from reaching the map.</summary>
    /// <param name="top">The topmost object at this position; null if there is none.</param>
    public static bool BlocksClick(Vector2 point, SceneObject? top)
    {
        if (MaskOf(top).Alive is not { } mask) return IsUI(top);

        return mask.JudgePostionClick?.Invoke(point) ?? mask.BlockClick;
    }

    /// <inheritdoc cref="BlocksClick"/>
    public static bool BlocksDrag(Vector2 point, SceneObject? top)
    {
        if (MaskOf(top).Alive is not { } mask) return IsUI(top);

        return mask.JudgePostionDrag?.Invoke(point) ?? mask.BlockDrag;
    }

    static void ClassifyTouch(ITouch touch)
    {
        if (touch.debugFlagIsSet) return;

        touch.debugFlagIsSet = true;
        UIInput.FindHits(touch.position, hits);
        touch.debugUIObj = hits.Count > 0;
        var top = hits.FirstOrDefault();
        var mask = MaskOf(top);
        SkelnUIMaskLayer.m_GlobalBlockClick = mask;

        // A touch that starts on a UI element belongs to it.
        touch.blockUIDrag = BlocksDrag(touch.position, top);
        touch.blockUIClick = BlocksClick(touch.position, top);
        if (mask == null) return;

        mask.BlockDrag = touch.blockUIDrag;
        mask.BlockClick = touch.blockUIClick;
        if (mask.AllowsWheel && touch.scrollDelta != default) touch.blockUIDrag = false;
    }

    static bool IsWorldSpaceUI(SceneObject? top) => top.Alive?.FindAbove<Canvas>()?.SortingLayer == CustomSortingLayer.SceneEffect;

    static bool IsUI(SceneObject? top) => top != null && (top.IsRect || top.Layer == uiLayer);

    static SkelnUIMaskLayer? MaskOf(SceneObject? top) =>
        IsUI(top) ? top!.Find<SkelnUIMaskLayer>() : top.Alive?.FindAbove<SkelnUIMaskLayer>();
}
