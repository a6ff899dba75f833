using Skeln.Map;

namespace Skeln;

/// <summary>The touches as the map gets them. Each is examined against the interface once, when the map first reads it.</summary>
public static class TouchManager
{
    static readonly List<SceneObject> raycastRet4UI = [];
    static readonly int uiLayerMask = Layers.Number("UI");
    static ITouchManagerImpl? impl;

    /// <summary>0 until there is a source, and while the map isn't seen: what lies beside a page are the theatre's wings.</summary>
    public static int touchCount => MapMgr.MapCamera.Alive is { Enabled: false } ? 0 : impl?.touchCount ?? 0;

    public static int deviceTouchCount => impl?.deviceTouchCount ?? 0;

    /// <param name="impl">Where they come from; null for the window's own.</param>
    public static void Init(ITouchManagerImpl? impl = null) => TouchManager.impl = impl ?? new HostInput();

    public static void RegisterTouch() => impl?.RegisterTouch();
    public static void UnRegisterTouch() => impl?.UnRegisterTouch();
    public static void ClearTouches() => impl?.ClearTouches();

    public static ITouch GetTouch(int index)
    {
        var touch = impl!.GetTouch(index);
        Examine(touch);
        return touch;
    }

    /// <summary>Adds those that the interface doesn't keep wholly for itself.</summary>
    public static void GetTouchesForMap(List<IMapTouch> touches)
    {
        for (int i = 0; i < touchCount; i++)
            if (GetTouch(i) is { } touch && !(touch.blockUIClick && touch.blockUIDrag)) touches.Add(touch);
    }

    static void Examine(ITouch touch)
    {
        if (touch.debugFlagIsSet) return;

        touch.debugFlagIsSet = true;
        raycastRet4UI.Clear();
        SkelnUIMaskLayer.m_GlobalBlockClick = null;
        UIInput.Hits(touch.position, raycastRet4UI);
        touch.debugUIObj = raycastRet4UI.Count > 0;
        if (!touch.debugUIObj) return;

        var top = raycastRet4UI[0];
        bool isInterface = top.IsRect || top.Layer == uiLayerMask;
        var mask = isInterface ? top.Find<SkelnUIMaskLayer>() : top.FindAbove<SkelnUIMaskLayer>();
        if (mask != null)
        {
            Ask(mask, touch);
            return;
        }

        // A part of the interface keeps what begins on it.
        touch.blockUIClick = isInterface;
        touch.blockUIDrag = isInterface;
    }

    static void Ask(SkelnUIMaskLayer mask, ITouch touch)
    {
        SkelnUIMaskLayer.m_GlobalBlockClick = mask;
        if (mask.JudgePostionDrag != null) mask.BlockDrag = mask.JudgePostionDrag(touch.position);
        if (mask.JudgePostionClick != null) mask.BlockClick = mask.JudgePostionClick(touch.position);
        touch.blockUIClick = mask.BlockClick;
        touch.blockUIDrag = mask.BlockDrag;
    }
}

/// <summary>Looks for gestures on the map, once a frame.</summary>
public static class RawMapMgr
{
    static readonly List<IMapTouch> validTouches = [];

    public static void Init() => TouchManager.Init();

    public static void Update()
    {
        validTouches.Clear();
        TouchManager.GetTouchesForMap(validTouches);
        GestureManager.Update(validTouches);
    }
}
