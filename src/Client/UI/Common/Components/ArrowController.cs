namespace Script.Utils;

/// <summary>Turns an arrow along the line to a round target, and makes it as long as the distance to the target's near edge.</summary>
public sealed class ArrowController : Component
{
    public RectTransform target;

    protected override void OnUpdate()
    {
        float radius = target.Rect.Width / 2;
        var place = target.AnchoredPosition + target.SceneObject.Parent!.RectTransform.AnchoredPosition;
        var inward = -place.Unit;
        float length = Vector2.Distance(RectTransform.AnchoredPosition, place + inward * radius);

        RectTransform.Size = new(RectTransform.Rect.Width, length);
        Transform.LocalEuler = new(0, 0, float.RadiansToDegrees(MathF.Atan2(-inward.X, inward.Y)));
    }
}
