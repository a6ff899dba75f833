namespace UI;

/// <summary>Hides the slip of paper under a label while the label has nothing to say.</summary>
public sealed class LabelPaper : Component
{
    Image paper = null!;
    Text label = null!;

    protected override void OnCreate()
    {
        paper = SceneObject.Get<Image>();
        label = SceneObject.FindBelow<Text>(inactive: true)!;
    }

    protected override void OnLateUpdate() => paper.Enabled = label.IsRunning && label.Value != "";
}
