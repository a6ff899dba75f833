namespace UI;

/// <summary>Hides the paper behind a label while the label is empty.</summary>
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
