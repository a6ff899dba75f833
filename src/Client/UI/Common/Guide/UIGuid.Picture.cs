namespace UI;

// How a step looks: the hole in the mask, the hand, the arrow, and the line in its bubble.
public sealed partial class UIGuid
{
    const float HoleMargin = 50;
    const float ScreenMargin = 24;
    const float FingerSeconds = 1;

    /// <summary>The width of the bubble at which a line wraps.</summary>
    const float LargestWidth = 700;

    /// <summary>The paper beside the bubble's words, left and right together.</summary>
    const float Sides = 88;

    /// <summary>How far the fingertip is from the target's right rim.</summary>
    const float TipInset = 90;

    /// <summary>The length of the arrow's head, which follows its shaft.</summary>
    const float ArrowHead = 108;

    /// <summary>How long showing a drag takes: the way to its goal, and a rest there.</summary>
    const float DragSeconds = 2;

    /// <summary>How far the hand reaches from its tip to the right, and down.</summary>
    static readonly Vector2 hand = new(132, 150);

    [PopupField("content/guide")] RectTransform guideTr;
    [PopupField("content/guide/Mask")] SceneObject objGuidMask;
    [PopupField("content/guide/Mask/Middle/Rectangle")] RectTransform guidMask;
    [PopupField("content/guide/fingerOffset")] RectTransform fingerTr;
    [PopupField("content/guide/jiantou")] RectTransform arrow;
    [PopupField("content/guide/Dialog")] RectTransform dialogBg;
    [PopupField("content/guide/Dialog/Text")] Text dialogTxt;

    /// <summary>Where the line has found room, and what it looked at then.</summary>
    (Rect Target, Vector2 Screen, Vector2 Place)? room;

    void Dress(UIGuidItem step)
    {
        room = null;
        bool hasLine = !step.swip.swip && GuideHelper.IsFilled(step.Dialogue);
        guideParent.Active = true;
        objGuidMask.Active = !step.HideBGMask;
        guidMask.SceneObject.Active = !step.swip.swip;
        arrow.SceneObject.Active = step.ShowsDrag;

        // What is to be dragged answers no click: the hand goes on showing how.
        guideTr.SceneObject.Get<EventTriggerListener>().onClick = step.DragsTo == null ? (_, pointer) => OnTargetClick(pointer) : null;
        dialogBg.SceneObject.Active = hasLine;
        if (hasLine)
        {
            dialogTxt.Value = LocalizationMgr.Get(step.Dialogue!);
            dialogBg.Size = dialogBg.Size with { X = Math.Min(LargestWidth, dialogTxt.PreferredWidth + Sides) };
        }

        rectTransform.LayoutNow();
    }

    /// <summary>Runs in every frame, since the target may still be moving into place.</summary>
    void DrawTarget(UIGuidItem step, RectTransform target, float seconds)
    {
        var place = RectTransformHelper.SeenFrom(guideParent.RectTransform, target);
        Frame(place.Center, place.Size + new Vector2(HoleMargin));
        PlaceLine(step, target, place);
        PlaceFinger(step, place, seconds - step.delayFinger);
    }

    void PlaceLine(UIGuidItem step, RectTransform target, Rect place)
    {
        // A wide page may show the target's surroundings larger.
        float scale = target.SceneObject.Parent!.Transform.WorldScale.X / guideParent.Transform.WorldScale.X;
        var line = step.KeepsFree is { } keepsFree
            ? FindRoom(place, () => [.. keepsFree(), HandAt(place, step.figherOffset.XY)])
            : InSight(place.Center + step.DialogueOffset.XY * scale, dialogBg.Size);
        dialogBg.AnchoredPosition = line - place.Center;
    }

    /// <param name="pointing">Seconds since the finger came; below 0 it has still to come.</param>
    void PlaceFinger(UIGuidItem step, Rect place, float pointing)
    {
        fingerTr.SceneObject.Active = pointing > 0 && (step.slide || !step.hideFinger);

        var rest = RestOfFinger(place, step.figherOffset.XY);
        if (step.DragsTo is { } goal)
        {
            ShowDrag(rest, goal, pointing);
            return;
        }

        float way = step.slide || run.isReminded ? Glide(pointing) : 1;
        fingerTr.AnchoredPosition = Vector2.Lerp(-place.Center, rest, way);
    }

    /// <summary>The finger shows again and again how to drag the target to a point of the level.</summary>
    void ShowDrag(Vector2 rest, Vector3 point, float pointing)
    {
        var goal = UIHelper.WordToScenePoint(guideTr, point);
        fingerTr.AnchoredPosition = rest + goal * Glide(pointing % DragSeconds);
        DrawArrow(default, goal);
    }

    /// <summary>The place found for the line. It is looked for anew when the target has moved, or the window has another shape.</summary>
    Vector2 FindRoom(Rect target, Func<IEnumerable<Rect>> keepsFree)
    {
        if (room is { } found && (found.Target, found.Screen) == (target, Screen.Units)) return found.Place;

        var best = RoomForWords.Find(target.Center, dialogBg.Size, [.. keepsFree()]);
        room = (target, Screen.Units, best);
        return best;
    }

    /// <summary>The finger rests on the target, but not so near to the screen's rim that the hand would be cut off.</summary>
    Vector2 RestOfFinger(Rect target, Vector2 offset)
    {
        var tip = FingertipAt(target) + offset;
        var farthest = Screen.Units / 2 - hand;
        return offset + new Vector2(Math.Min(farthest.X - tip.X, 0), Math.Max(-farthest.Y - tip.Y, 0));
    }

    Rect HandAt(Rect target, Vector2 offset)
    {
        var tip = FingertipAt(target) + RestOfFinger(target, offset);
        return Rect.Between(tip - new Vector2(0, hand.Y), tip + new Vector2(hand.X, 0));
    }

    Vector2 FingertipAt(Rect target) => target.Center + new Vector2(guideTr.Size.X / 2 - TipInset, 0);

    /// <summary>Whether a point lies on the hand. Never while that shows a drag, which no click replaces.</summary>
    bool IsOnHand(Vector2 pixel)
    {
        bool isPointing = run.onScreen != null && fingerTr.SceneObject.Active;
        if (!isPointing || uiGuidItemData.ShowsDrag) return false;

        var picture = Rect.Between(new(-TipInset, -hand.Y), new(hand.X - TipInset, 0));
        return fingerTr.ScreenToLocal(pixel, GameInstance.UICamera, out var point) && picture.Contains(point);
    }

    void DrawSwipe(UIGuidSwip swipe, float seconds)
    {
        Frame(default, default);
        var from = UIHelper.WordToScenePoint(guideTr, swipe.startPos);
        var to = UIHelper.WordToScenePoint(guideTr, swipe.endPos);
        fingerTr.SceneObject.Active = true;
        fingerTr.AnchoredPosition = Vector2.Lerp(from, to, Glide(seconds % FingerSeconds));
        DrawArrow(from, to);
    }

    /// <summary>Draws the arrow with its tip at the goal, unless that is very near.</summary>
    void DrawArrow(Vector2 from, Vector2 to)
    {
        var way = to - from;
        float shaft = Math.Max(1, way.Length() - ArrowHead);
        float turn = MathF.Atan2(way.Y, way.X);
        arrow.AnchoredPosition = from + new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * shaft / 2;
        arrow.Size = arrow.Size with { X = shaft };
        arrow.LocalEuler = new(0, 0, float.RadiansToDegrees(turn));
    }

    void Frame(Vector2 center, Vector2 size)
    {
        guideTr.AnchoredPosition = center;
        guideTr.Size = size;
        guidMask.Size = size;
    }

    /// <summary>Keeps the line on the screen, which may be wider than the guide's own column.</summary>
    Vector2 InSight(Vector2 center, Vector2 size)
    {
        var farthest = Vector2.Max((Screen.Units - size) / 2 - new Vector2(ScreenMargin), default);
        return Vector2.Clamp(center, -farthest, farthest);
    }

    static float Glide(float seconds) => Ease.OutQuad.At(Math.Clamp(seconds / FingerSeconds, 0, 1));
}
