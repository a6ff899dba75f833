namespace Guide;

/// <summary>Shows a copy of a button on top of the mask. A click on the copy is passed to the button and ends the step.</summary>
public sealed class ClickUIGuideInfo(CR8Guide row) : GuideBase_Q5(row)
{
    SceneObject? clonedObject;
    Vector3 endPosition;
    Tween? fingerTween;

    public override GuideTypeEnum GuideType => GuideTypeEnum.ClickUIGuide;

    public override void StartGuide()
    {
        base.StartGuide();
        InitGuideState();
    }

    public override void Dispose()
    {
        fingerTween?.Kill();
        ResourceMgr.Unload(clonedObject);
        clonedObject = null;
    }

    /// <summary>Moves the finger in from the middle of the screen.</summary>
    public void ShowFingerTween()
    {
        InitGuideState();
        Overlay.ShowFinger(true);
        Overlay.FingerCachedTran.LocalPosition = default;
        fingerTween = Tween.MoveLocal(Overlay.FingerCachedTran, endPosition, 1);
    }

    public void HideFinger() => Overlay.ShowFinger(false);

    void InitGuideState()
    {
        if (clonedObject != null) return;

        var original = ObjectPath is [var path, ..] ? Scenes.Find(path) : null;
        if (original == null)
        {
            D.Error("originalObject is null");
            return;
        }

        var copy = CopyAboveMask(original);
        clonedObject = copy;
        copy.SetListener(EventTriggerType.Click, (_, pointer) =>
        {
            original.Alive?.Find<IClickHandler>()?.OnPointerClick(pointer);
            GuideMgr.I.UpdateGuideInfo(original, GuideType);
        });
        endPosition = _fingerOffset + copy.Transform.LocalPosition;
        if (IsShowFinger) Overlay.FingerCachedTran.LocalPosition = endPosition;
    }

    static SceneObject CopyAboveMask(SceneObject original)
    {
        var copy = original.Clone(Overlay.Root);
        GuideHelper.SetClonedObjectOffset(copy);
        copy.SiblingIndex = 0;
        copy.RectTransform.Size = original.RectTransform.Size;
        copy.Transform.Position = original.Transform.Position;
        copy.Transform.Rotation = original.Transform.Rotation;
        copy.Transform.LocalScale = new(1.031f, 1.03f, 1.03f);
        copy.Find<ButtonScale>()?.pressed = new(.99f);
        foreach (var (label, source) in copy.AllBelow<Text>(inactive: true).Zip(original.AllBelow<Text>(inactive: true)))
            label.Value = source.Value;
        GuideInstance.RaiseAboveWindows(copy, order: 0);
        return copy;
    }
}
