namespace DeepUI;

/// <summary>Can't be seen in a wide screen, or only while another window stands beside its own.</summary>
public sealed class HiddenWhere : Component
{
    /// <summary>The screen has room for two columns, where what this leads to shows anyway.</summary>
    public bool Wide;

    /// <summary>Its window stands at the left of another, which shows the same.</summary>
    public bool Beside;

    protected override void OnLateUpdate()
    {
        bool isHidden = (Wide && Columns.HaveRoom) || (Beside && Columns.IsAtLeft(SceneObject.FindAbove<Canvas>()!.Root.SceneObject));
        RectTransform.LocalScale = isHidden ? Vector3.Zero : Vector3.One;
    }
}
