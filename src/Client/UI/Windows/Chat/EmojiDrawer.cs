namespace UI;

/// <summary>The emoji drawer. It slides up, and the input row with it.</summary>
public sealed class EmojiDrawer(SceneObject root) : UIWidgetBase(root)
{
    const float SlideTime = .2f;

    readonly Dictionary<SceneObject, Vector2> restPositions = [];

    /// <summary>Called with the tag of the chosen emoji.</summary>
    public Action<string> Chosen { get; set; } = _ => { };

    /// <summary>Called with the drawer's height when it opens, and with 0 when it closes.</summary>
    public Action<float> Moved { get; set; } = _ => { };

    /// <summary>The input row, which moves up and down with the drawer.</summary>
    public SceneObject Row { get; set; } = null!;

    public bool IsOpen { get; private set; }

    public void Toggle(bool isOpen)
    {
        if (IsOpen == isOpen) return;

        IsOpen = isOpen;
        rootObj.Active = true;
        float height = isOpen ? rootObj.RectTransform.Size.Y : 0;
        Slide(Row, height);
        Slide(rootObj, height).OnEnd(() => rootObj.Active = IsOpen);
        Moved(height);
    }

    /// <summary>Animates a part from its current position to the given height above its resting position.</summary>
    Tween Slide(SceneObject part, float height)
    {
        var rect = part.RectTransform;
        var rest = restPositions.GetOrAdd(part, _ => rect.AnchoredPosition);

        Tween.KillAll(rect);
        return Tween.MoveAnchored(rect, rest + new Vector2(0, height), SlideTime);
    }

    protected override void OnInit()
    {
        var grid = rootObj.Child("animation/emojiList/grid");
        var prototype = rootObj.Child("itemToClone/emojiIconItem");
        foreach (var picture in EmojiPacks.Pictures)
        {
            var item = prototype.Clone(grid);
            item.Get<Image>("icon").Picture = picture.Sprite;
            item.OnEachClick(() => Chosen(EmojiPacks.TagOf(picture.Tag)));
        }
    }
}
