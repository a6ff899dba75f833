/*
 * Loads the overlay's scene objects when a property first needs them and keeps them for reuse. The
 * getters load a replacement if the kept object is no longer alive, so callers needn't check. The
 * finger and the text line sit below Root, so reaching for either loads the guide root first.
 * Dispose unloads and forgets everything; a later access loads it again.
 */
namespace Guide;

/// <summary>
/// What the chapter of <see cref="GuideMgr"/> shows on top of the game: a mask, a finger, a line of text, and arrows on the
/// board. <see cref="Init"/> loads everything except the arrows, which are loaded on first use.
/// </summary>
public sealed class GuideInstance : SessionIns<GuideInstance>
{
    const string Folder = "Assets/q5/Q5R7/Res/UI/Panel/Guide";

    readonly Dictionary<GuideAttachParam, SceneObject> arrows = [];
    SceneObject? guideRoot, guideFinger;

    public SceneObject GuideRoot => guideRoot = guideRoot.Alive ?? LoadRoot();
    public SceneObject BlackMask => GuideRoot.Children[0];

    /// <summary>Holds the finger, the text and the copies of buttons.</summary>
    public SceneObject Root => GuideRoot.Children[1];

    public SceneObject Finger => guideFinger = guideFinger.Alive ?? LoadFinger();
    public Transform FingerCachedTran => Finger.Transform;
    /// <summary>
    /// The search includes inactive objects because ShowFinger deactivates the finger, and has to
    /// find its animation again to show it.
    /// </summary>
    public Animation FingerAnim => Finger.FindBelow<Animation>(inactive: true)!;
    public Text GuideText => Root.Get<Text>("Line/Text");
    public Transform GuideTextRootCachedTran => Root.Child("Line").Transform;

    /// <summary>
    /// Arrow returns null only for kinds without a size, so these three either get an object or
    /// throw.
    /// </summary>
    public SceneObject SmallArrow => Arrow(GuideAttachParam.SmallArrow)!;
    public SceneObject MidArrow => Arrow(GuideAttachParam.MidArrow)!;
    public SceneObject BigArrow => Arrow(GuideAttachParam.BigArrow)!;

    /// <summary>
    /// Loads the root and the finger only indirectly: HideAll has to reach them to hide them.
    /// </summary>
    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.HideTriggerGuide, HideFingerGuide, this);
        HideAll();
    }

    protected override void OnSessionEnd() => Dispose();

    /// <summary>
    /// The finger is a child of the root, so it is only forgotten here, not unloaded by itself.
    /// </summary>
    public void Dispose()
    {
        foreach (var loaded in arrows.Values.Append(guideRoot)) ResourceMgr.Unload(loaded);
        arrows.Clear();
        guideRoot = guideFinger = null;
    }

    public void ShowFinger(bool isShow) => Finger.Active = FingerAnim.Enabled = isShow;
    public void ShowMask(bool isShow) => BlackMask.Active = isShow;
    public void ShowText(bool isShow) => GuideTextRootCachedTran.SceneObject.Active = isShow;
    public void HideGuideText() => ShowText(false);
    public void SetDialog(string dialog) => GuideText.Value = dialog;

    /// <summary>
    /// Returns the kept arrow or loads it, for example "smallGuideJiantou" for SmallArrow. None has
    /// no file and gives null, which GetAttachSceneObjects filters out.
    /// </summary>
    internal SceneObject? Arrow(GuideAttachParam kind)
    {
        string? size = kind switch
        {
            GuideAttachParam.SmallArrow => "small",
            GuideAttachParam.MidArrow => "mid",
            GuideAttachParam.BigArrow => "big",
            _ => null,
        };
        if (size == null) return null;

        // Without a live map this is null, and the arrow is loaded without a parent.
        var board = MapManager.I.MapInfo_.Alive?.heroBornPoss[0].SceneObject.Parent;
        return arrows[kind] = arrows.GetValueOrDefault(kind).Alive ?? Load($"{size}GuideJiantou", board);
    }

    /// <summary>
    /// For an arrow that isn't kept here, the default pair has the key None, and SetArrowTransform
    /// then hides the arrow.
    /// </summary>
    internal GuideAttachParam KindOf(SceneObject arrow) => arrows.FirstOrDefault(pair => pair.Value == arrow).Key;

    internal static void RaiseAboveWindows(SceneObject node, int order)
    {
        var canvas = node.GetOrAdd<Canvas>();
        // Without the override, a nested canvas sorts with its parent, and the finger would stay
        // in the root's MainUI layer.
        canvas.OverrideSorting = true;
        canvas.SortingLayer = CustomSortingLayer.Dialog;
        canvas.SortingOrder = order;
    }

    static SceneObject Load(string name, SceneObject? parent)
    {
        var loaded = ResourceMgr.LoadSceneObject($"{Folder}/{name}.template").Alive
            ?? throw new FileNotFoundException($"The tutorial's file {name} is missing.");
        loaded.SetParent(parent, keepPlace: false);
        return loaded;
    }

    static SceneObject LoadRoot()
    {
        var root = Load("GuideRoot", UIMgr.UIRoot2);
        var canvas = root.Get<Canvas>();
        canvas.Mode = CanvasMode.Camera;
        canvas.Camera = GameInstance.UICamera;
        canvas.SortingLayer = CustomSortingLayer.MainUI;
        // One below the clouds, so that they cover the overlay: a cloud order of 10 gives 9.
        canvas.SortingOrder = CloudEffectManager.I.GetCloudSortingOrder() - 1;
        return root;
    }

    SceneObject LoadFinger()
    {
        var finger = Load("GuideFinger", Root);
        RaiseAboveWindows(finger, order: 1);
        return finger;
    }

    void HideAll()
    {
        ShowFinger(false);
        ShowMask(false);
        HideGuideText();
    }

    /// <param name="tab">The city's tab if that was clicked again. Empty for any other touch, which doesn't affect the guide.</param>
    void HideFingerGuide(string tab)
    {
        if (tab != "") HideAll();
    }
}
