namespace Dizi.UI;

public sealed class UITutorDialogueData : UIData
{
    public const int SKELETAL_ID_NONE = 0, SKELETAL_ID_HERO = 1, SKELETAL_ID_ORC = 2;

    public string dialogue = "";

    /// <summary>Called on a click, once the speaker has arrived.</summary>
    public Action? action;

    public int skeletalId = SKELETAL_ID_HERO;
}

/// <summary>One line of the tutorial, from a speaker who slides in from the side.</summary>
public sealed class UITutorialDialogue : UIBase
{
    const float animLength = .5f;

    sealed record Speaker(RectTransform Figure, Vector2 In, Vector2 Out);

    [PopupField("BG")] SceneObject bg;
    [PopupField("Dialogue")] SceneObject bubble;
    [PopupField("Dialogue/Text")] Text txtDialogue;

    Speaker skeletalHero = null!, skeletalOrc = null!;
    Speaker? curSkeletal;
    Tween? slideTween;
    Action? onClick;

    public static UITutorialDialogue? Ins => WndMgr.Get<UITutorialDialogue>();

    public override string assetPath => "Tutorial/TutorDialogue";
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder { get; set; } = (ESortingOrder)short.MaxValue;

    public static void Show(UITutorDialogueData data) => WndMgr.Show<UITutorialDialogue>(data);

    public static void Close()
    {
        if (Ins is { Showed: true } window) window.CloseSelf();
    }

    /// <summary>Shows a line. A new speaker only appears after the previous one has left.</summary>
    public void SetData(UITutorDialogueData data)
    {
        if (!IsLoaded) return;

        slideTween?.Complete();
        txtDialogue.Value = data.dialogue;
        onClick = null;

        var leaving = curSkeletal;
        curSkeletal = data.skeletalId switch
        {
            UITutorDialogueData.SKELETAL_ID_HERO => skeletalHero,
            UITutorDialogueData.SKELETAL_ID_ORC => skeletalOrc,
            _ => null,
        };

        bool speaksOn = curSkeletal != null && curSkeletal == leaving;
        bubble.Active = speaksOn;
        if (speaksOn)
        {
            onClick = data.action;
            return;
        }

        var exit = leaving == null ? Tween.Pause(0) : Tween.MoveAnchored(leaving.Figure, leaving.Out, animLength);
        slideTween = curSkeletal == null ? exit : Tween.Chain(exit, Enter(curSkeletal).OnEnd(ShowBubble));

        void ShowBubble()
        {
            bubble.Active = true;
            onClick = data.action;
        }
    }

    protected override void OnLoad()
    {
        skeletalHero = new(sceneObject.Get<RectTransform>("skeletal_1"), In: new(-50, 87), Out: new(-2000, 87));
        skeletalOrc = new(sceneObject.Get<RectTransform>("skeletal_2"), In: new(120, 87), Out: new(2000, 87));
        bg.OnClick(() => onClick?.Invoke());
        Reset();
    }

    protected override void OnShown()
    {
        if (InitData is UITutorDialogueData line) SetData(line);
    }

    protected override void OnHidden(bool isClearAll) => Reset();

    static Tween Enter(Speaker speaker)
    {
        speaker.Figure.SceneObject.Active = true;
        return Tween.MoveAnchored(speaker.Figure, speaker.In, animLength);
    }

    void Reset()
    {
        slideTween?.Kill();
        curSkeletal = null;
        onClick = null;
        bubble.Active = false;
        foreach (var (figure, _, outside) in new[] { skeletalHero, skeletalOrc })
        {
            figure.AnchoredPosition = outside;
            figure.SceneObject.Active = false;
        }
    }
}
