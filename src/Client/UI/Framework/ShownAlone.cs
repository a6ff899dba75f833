namespace DeepUI;

/// <summary>Can't be seen while its window stands at the left of another, which shows the same.</summary>
public sealed class ShownAlone : Component
{
    protected override void OnLateUpdate()
    {
        bool isAtLeft = Columns.IsAtLeft(SceneObject.FindAbove<Canvas>()!.Root.SceneObject);
        RectTransform.LocalScale = isAtLeft ? Vector3.Zero : Vector3.One;
    }
}
