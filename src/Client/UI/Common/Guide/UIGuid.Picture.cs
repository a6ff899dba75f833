namespace UI;

// How a step looks: the hole in the mask, the hand, the arrow, and the line in its bubble.
public sealed partial class UIGuid
{
    const float HoleMargin = 50;
    const float ScreenMargin = 24;
    const float FingerSeconds = 1;

    /// <summary>Maximum width of the bubble. Longer lines are wrapped.</summary>
    const float MaxWidth = 700;

    /// <summary>Total padding on the left and right of the text.</summary>
    const float Sides = 88;

    /// <summary>Distance of the fingertip from the right edge of the hole around the target.</summary>
    const float TipInset = 90;

    /// <summary>How far the arrowhead extends beyond the shaft.</summary>
    const float ArrowHead = 108;

    /// <summary>Duration of a demonstrated drag, including a pause at its end.</summary>
    const float DragSeconds = 2;

    /// <summary>About how far the moving hand extends to the right of its tip, and below it.</summary>
    static readonly Vector2 hand = new(132, 150);

    [PopupField("content/guide")] RectTransform guideTr;
    [PopupField("content/guide/Mask")] SceneObject objGuidMask;
    [PopupField("content/guide/Mask/Middle/Rectangle")] RectTransform guidMask;
    [PopupField("content/guide/fingerOffset")] RectTransform fingerTr;
    [PopupField("content/guide/jiantou")] RectTransform arrow;
    [PopupField("content/guide/Dialog")] RectTransform dialogBg;
    [PopupField("content/guide/Dialog/Text")] Text dialogTxt;

    /// <summary>The place found for the line, and the target and screen size for which it was found.</summary>
    (Rect Target, Vector2 Screen, Vector2 Place)? room;

    void ApplyStep(UIGuidItem step)
    {
        room = null;
        bool hasLine = !step.swip.swip && GuideHelper.IsFilled(step.Dialogue);
        guideParent.Active = true;
        objGuidMask.Active = !step.HideBGMask;
        guidMask.SceneObject.Active = !step.swip.swip;
        arrow.SceneObject.Active = step.ShowsDrag;

        // A target that has to be dragged doesn't react to clicks, so the demonstration continues.
        guideTr.SceneObject.Get<EventTriggerListener>().onClick = step.DragTarget == null ? (_, pointer) => OnTargetClick(pointer) : null;
        dialogBg.SceneObject.Active = hasLine;
        if (hasLine)
        {
            dialogTxt.Value = LocalizationMgr.Get(step.Dialogue!);
            dialogBg.Size = dialogBg.Size with { X = Math.Min(MaxWidth, dialogTxt.PreferredWidth + Sides) };
        }

        rectTransform.LayoutNow();
    }

    /// <summary>Runs in every frame, since the target may still be moving into place.</summary>
    void DrawTarget(UIGuidItem step, RectTransform target, float seconds)
    {
        var place = RectTransformHelper.RectIn(guideParent.RectTransform, target);
        Frame(place.Center, place.Size + new Vector2(HoleMargin));
        PlaceLine(step, target, place);
        PlaceFinger(step, place, seconds - step.delayFinger);
    }

    void PlaceLine(UIGuidItem step, RectTransform target, Rect place)
    {
        // A wide page may be scaled up around the target.
        float scale = target.SceneObject.Parent!.Transform.WorldScale.X / guideParent.Transform.WorldScale.X;
        var line = step.KeepFreeAreas is { } keepsFree
            ? FindLinePosition(place, () => [.. keepsFree(), HandAt(place, step.figherOffset.XY)])
            : ClampToScreen(place.Center + step.DialogueOffset.XY * scale, dialogBg.Size);
        dialogBg.AnchoredPosition = line - place.Center;
    }

    /// <param name="pointing">Seconds since the finger appeared; negative until then.</param>
    void PlaceFinger(UIGuidItem step, Rect place, float pointing)
    {
        fingerTr.SceneObject.Active = pointing > 0 && (step.slide || !step.hideFinger);

        var rest = FingerRestPosition(place, step.figherOffset.XY);
        if (step.DragTarget is { } goal)
        {
            ShowDrag(rest, goal, pointing);
            return;
        }

        float progress = step.slide || run.isReminded ? Glide(pointing) : 1;
        fingerTr.AnchoredPosition = Vector2.Lerp(-place.Center, rest, progress);
    }

    /// <summary>Repeatedly demonstrates how to drag the target to a point in the level.</summary>
    void ShowDrag(Vector2 rest, Vector3 point, float pointing)
    {
        var goal = UIHelper.WordToScenePoint(guideTr, point);
        fingerTr.AnchoredPosition = rest + goal * Glide(pointing % DragSeconds);
        DrawArrow(default, goal);
    }

    /// <summary>Returns a place for the line. Only searches again if the target has moved or the screen has changed its size.</summary>
    Vector2 FindLinePosition(Rect target, Func<IEnumerable<Rect>> keepsFree)
    {
        if (room is { } found && (found.Target, found.Screen) == (target, Screen.Units)) return found.Place;

        var best = TextPlacement.Find(target.Center, dialogBg.Size, [.. keepsFree()]);
        room = (target, Screen.Units, best);
        return best;
    }

    /// <summary>
    /// Returns the offset of the resting finger from its usual place, corrected so that the hand doesn't extend beyond the right or bottom
    /// edge of the screen.
    /// </summary>
    Vector2 FingerRestPosition(Rect target, Vector2 offset)
    {
        var tip = FingertipAt(target) + offset;
        var limit = Screen.Units / 2 - hand;
        return offset + new Vector2(Math.Min(limit.X - tip.X, 0), Math.Max(-limit.Y - tip.Y, 0));
    }

    Rect HandAt(Rect target, Vector2 offset)
    {
        var tip = FingertipAt(target) + FingerRestPosition(target, offset);
        return Rect.Between(tip - new Vector2(0, hand.Y), tip + new Vector2(hand.X, 0));
    }

    Vector2 FingertipAt(Rect target) => target.Center + new Vector2(guideTr.Size.X / 2 - TipInset, 0);

    /// <summary>Whether a point is on the hand. Always false while the hand demonstrates a drag, which a click can't replace.</summary>
    bool IsOnHand(Vector2 pixel)
    {
        bool isPointing = run.secondsOnScreen != null && fingerTr.SceneObject.Active;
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

    /// <summary>Draws an arrow that ends at the target point, or beyond it if that is very close.</summary>
    void DrawArrow(Vector2 from, Vector2 to)
    {
        var delta = to - from;
        float shaft = Math.Max(1, delta.Length() - ArrowHead);
        float turn = MathF.Atan2(delta.Y, delta.X);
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
    Vector2 ClampToScreen(Vector2 center, Vector2 size)
    {
        var limit = Vector2.Max((Screen.Units - size) / 2 - new Vector2(ScreenMargin), default);
        return Vector2.Clamp(center, -limit, limit);
    }

    static float Glide(float seconds) => Ease.OutQuad.At(Math.Clamp(seconds / FingerSeconds, 0, 1));
}
