namespace UI;

public sealed partial class UIGuid
{
    const float HoleMargin = 50, ScreenMargin = 24, FingerSeconds = 1;

    /// <summary>Of the bubble: a longer line wraps. The sides are the paper beside its words.</summary>
    const float LargestWidth = 700, Sides = 88;

    /// <summary>From the target's right rim to the fingertip.</summary>
    const float TipInset = 90;

    /// <summary>How far the hand reaches from its tip to the right, and down.</summary>
    static readonly Vector2 hand = new(132, 150);

    [PopupField("content/guide")] RectTransform guideTr;
    [PopupField("content/guide/Mask")] SceneObject objGuidMask;
    [PopupField("content/guide/Mask/Middle/Rectangle")] RectTransform guidMask;
    [PopupField("content/guide/fingerOffset")] RectTransform fingerTr;
    [PopupField("content/guide/jiantou")] RectTransform jiantouGa;
    [PopupField("content/guide/Dialog")] RectTransform dialogBg;
    [PopupField("content/guide/Dialog/Text")] Text dialogTxt;

    void Dress(UIGuidItem step)
    {
        bool hasLine = !step.swip.swip && GuideHelper.IsFilled(step.Dialogue);
        guideParent.Active = true;
        objGuidMask.Active = !step.HideBGMask;
        guidMask.SceneObject.Active = !step.swip.swip;
        jiantouGa.SceneObject.Active = step.swip.swip;
        dialogBg.SceneObject.Active = hasLine;
        if (hasLine)
        {
            dialogTxt.Value = LocalizationMgr.Get(step.Dialogue!);
            dialogBg.Size = dialogBg.Size with { X = Math.Min(LargestWidth, dialogTxt.PreferredWidth + Sides) };
        }
        rectTransform.LayoutNow();
    }

    /// <summary>Every frame: the target may still be moving into place.</summary>
    void DrawTarget(UIGuidItem step, RectTransform target, float seconds)
    {
        var place = Spotlight.SeenFrom(guideParent.RectTransform, target);
        Frame(place.Center, place.Size + new Vector2(HoleMargin));

        // A wide page may show the target's surroundings larger.
        float scale = target.SceneObject.Parent!.Transform.WorldScale.X / guideParent.Transform.WorldScale.X;
        dialogBg.AnchoredPosition = InSight(place.Center + step.DialogueOffset.XY * scale, dialogBg.Size) - place.Center;

        float pointing = seconds - step.delayFinger;
        fingerTr.SceneObject.Active = pointing > 0 && (step.slide || !step.hideFinger);
        float way = step.slide || isReminded ? Glide(pointing) : 1;
        fingerTr.AnchoredPosition = Vector2.Lerp(-place.Center, RestOfFinger(place, step.figherOffset.XY), way);
    }

    /// <summary>On the target, but not so near to the screen's rim that the hand would be cut off.</summary>
    Vector2 RestOfFinger(Rect target, Vector2 offset)
    {
        var tip = target.Center + new Vector2(guideTr.Size.X / 2 - TipInset, 0) + offset;
        var room = Screen.Units / 2 - hand;
        return offset + new Vector2(Math.Min(room.X - tip.X, 0), Math.Max(-room.Y - tip.Y, 0));
    }

    void DrawSwipe(UIGuidSwip swipe, float seconds)
    {
        Frame(default, default);
        Vector2 from = UIHelper.WordToScenePoint(guideTr, swipe.startPos), to = UIHelper.WordToScenePoint(guideTr, swipe.endPos),
            way = to - from;
        fingerTr.SceneObject.Active = true;
        fingerTr.AnchoredPosition = Vector2.Lerp(from, to, Glide(seconds % FingerSeconds));
        jiantouGa.AnchoredPosition = (from + to) / 2;
        jiantouGa.Size = jiantouGa.Size with { X = way.Length() };
        jiantouGa.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)));
    }

    void Frame(Vector2 center, Vector2 size) => (guideTr.AnchoredPosition, guideTr.Size, guidMask.Size) = (center, size, size);

    /// <summary>Within the screen, which may be wider than the guide's own column.</summary>
    Vector2 InSight(Vector2 center, Vector2 size)
    {
        var room = Vector2.Max((Screen.Units - size) / 2 - new Vector2(ScreenMargin), default);
        return Vector2.Clamp(center, -room, room);
    }

    static float Glide(float seconds) => Ease.OutQuad.At(Math.Clamp(seconds / FingerSeconds, 0, 1));
}
