using Skeln.Map;

namespace Skeln;

/// <summary>The touches as the map gets them. Each is examined against the interface once, when the map first reads it.</summary>
public static class TouchManager
{
    /// <summary>What lies at the point that is being examined, the topmost first.</summary>
    static readonly List<SceneObject> hits = [];

    static readonly int uiLayerMask = Layers.Number("UI");
    static ITouchManagerImpl? source;

    /// <summary>0 until there is a source, and while the map isn't seen: then a touch beside a page isn't one of the map.</summary>
    public static int touchCount => IsMapSeen ? source?.touchCount ?? 0 : 0;

    public static int deviceTouchCount => source?.deviceTouchCount ?? 0;

    /// <summary>
    /// The keys that scroll are the map's where the mouse could drag it, over what stands on the land, such as a line-up's orders, and over
    /// the buttons of the main screen.
    /// </summary>
    public static bool HasKeys
    {
        get
        {
            if (!IsMapSeen || MapCameraMgr.GetGlobalAction<CameraDrag>() is not { on: true }) return false;

            UIInput.Hits(Input.Pointer, hits);
            var top = hits.FirstOrDefault();
            return !BlocksDrag(Input.Pointer, top) || StandsOnLand(top) || UIHelper.CheckUIOpenCountExceptUIMain();
        }
    }

    static bool IsMapSeen => MapMgr.MapCamera.Alive is not { Enabled: false };

    /// <param name="impl">The source of the touches; null for those of the window.</param>
    public static void Init(ITouchManagerImpl? impl = null) => source = impl ?? new HostInput();

    public static void RegisterTouch() => source?.RegisterTouch();
    public static void UnRegisterTouch() => source?.UnRegisterTouch();
    public static void ClearTouches() => source?.ClearTouches();

    public static ITouch GetTouch(int index)
    {
        var touch = source!.GetTouch(index);
        Examine(touch);
        return touch;
    }

    /// <summary>Adds the touches that the interface doesn't keep wholly for itself.</summary>
    public static void GetTouchesForMap(List<IMapTouch> touches)
    {
        for (int i = 0; i < touchCount; i++)
            if (GetTouch(i) is { } touch && !(touch.blockUIClick && touch.blockUIDrag)) touches.Add(touch);
    }

    /// <summary>Whether the interface keeps a click there from the map.</summary>
    /// <param name="top">The topmost object there, if there is one.</param>
    public static bool BlocksClick(Vector2 point, SceneObject? top)
    {
        if (MaskOf(top).Alive is not { } mask) return IsInterface(top);

        return mask.JudgePostionClick?.Invoke(point) ?? mask.BlockClick;
    }

    /// <inheritdoc cref="BlocksClick"/>
    public static bool BlocksDrag(Vector2 point, SceneObject? top)
    {
        if (MaskOf(top).Alive is not { } mask) return IsInterface(top);

        return mask.JudgePostionDrag?.Invoke(point) ?? mask.BlockDrag;
    }

    static void Examine(ITouch touch)
    {
        if (touch.debugFlagIsSet) return;

        touch.debugFlagIsSet = true;
        UIInput.Hits(touch.position, hits);
        touch.debugUIObj = hits.Count > 0;
        var top = hits.FirstOrDefault();
        var mask = MaskOf(top);
        SkelnUIMaskLayer.m_GlobalBlockClick = mask;

        // A part of the interface keeps what begins on it.
        touch.blockUIDrag = BlocksDrag(touch.position, top);
        touch.blockUIClick = BlocksClick(touch.position, top);
        if (mask == null) return;

        mask.BlockDrag = touch.blockUIDrag;
        mask.BlockClick = touch.blockUIClick;
        if (mask.PassesWheel && touch.scrollDelta != default) touch.blockUIDrag = false;
    }

    static bool StandsOnLand(SceneObject? top) => top.Alive?.FindAbove<Canvas>()?.SortingLayer == CustomSortingLayer.SceneEffect;

    static bool IsInterface(SceneObject? top) => top != null && (top.IsRect || top.Layer == uiLayerMask);

    static SkelnUIMaskLayer? MaskOf(SceneObject? top) =>
        IsInterface(top) ? top!.Find<SkelnUIMaskLayer>() : top.Alive?.FindAbove<SkelnUIMaskLayer>();
}
