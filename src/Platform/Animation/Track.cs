/*
 * Samples one animated property at a given time and writes it to a scene node. ClipState calls
 * Read when it binds a clip, then passes that value back as the start on each Show. Show computes
 * the value for the time, blends it with the current pose if the weight is below 1, and writes it.
 */
namespace Platform;

enum TrackKind { Move, Scale, Turn, Size, Alpha, Color, Active, Sprite }

/// <summary>The keyframes of one property of one node. The values of a sprite track are indexes into <see cref="Pictures"/>.</summary>
sealed record Track(TrackKind Kind, string Node, float[] Times, Vector4[] Values, Ease Ease, Picture?[] Pictures)
{
    bool IsStepped => Kind is TrackKind.Active or TrackKind.Sprite;

    /// <summary>
    /// Shows the pose at the given time. Start is the node's value when the clip began. Below a weight of 1, it is blended with the
    /// current pose where possible.
    /// </summary>
    public void Show(SceneObject node, float time, Vector4 start, float weight)
    {
        // Read returns zero for stepped kinds, so using the start here would deactivate the node
        // or show picture 0 before the first key.
        if (IsStepped && time < Times[0]) return;

        var value = At(time, start);
        // Blending reads what the node shows now, so the state being left must be shown first, as
        // AnimatorLayer.Step does.
        Write(node, weight < 1 && !IsStepped ? Vector4.Lerp(Read(node), value, weight) : value);
    }

    public Vector4 Read(SceneObject node) => Kind switch
    {
        TrackKind.Move => new(node.Transform.Shift, 0),
        TrackKind.Scale => new(node.Transform.LocalScale, 0),
        TrackKind.Turn => new(node.Transform.LocalEuler, 0),
        TrackKind.Size => new(node.RectTransform.Size, 0, 0),
        TrackKind.Alpha => new(node.IsRect ? node.Find<CanvasGroup>()?.Alpha ?? 1 : ColorOf(node).A),
        TrackKind.Color => ColorOf(node).Vector,
        _ => default,
    };

    Vector4 At(float time, Vector4 start)
    {
        // Also ensures that the search below finds a later key. Times must be ascending and not
        // empty.
        if (time >= Times[^1]) return Values[^1];

        int next = 0;
        while (Times[next] <= time) next++;
        // Before the first key, the motion runs from the start value at time 0: if that key is at
        // 2, time 1 is halfway, before easing. Lerp doesn't clamp, so Back curves overshoot the
        // keys.
        var (since, from) = next == 0 ? (0, start) : (Times[next - 1], Values[next - 1]);
        return IsStepped ? from : Vector4.Lerp(from, Values[next], Ease.At((time - since) / (Times[next] - since)));
    }

    void Write(SceneObject node, Vector4 value)
    {
        switch (Kind)
        {
            case TrackKind.Move: node.Transform.Shift = value.AsVector3(); break;
            case TrackKind.Scale: node.Transform.LocalScale = value.AsVector3(); break;
            case TrackKind.Turn: node.Transform.LocalEuler = value.AsVector3(); break;
            case TrackKind.Size: node.RectTransform.Size = value.AsVector2(); break;
            case TrackKind.Alpha when node.IsRect: node.GetOrAdd<CanvasGroup>().Alpha = value.X; break;
            case TrackKind.Alpha: FadeSprites(node, value.X); break;
            case TrackKind.Color: Paint(node, Color.From(value)); break;
            case TrackKind.Active: node.Active = value.X != 0; break;
            case TrackKind.Sprite: ShowPicture(node, Pictures[(int)value.X]); break;
        }
    }

    static Color ColorOf(SceneObject node) => node.Find<Graphic>()?.Color ?? node.FindBelow<SpriteRenderer>()?.Color ?? Color.White;

    static void Paint(SceneObject node, Color color)
    {
        node.Find<Graphic>()?.Color = color;
        node.Find<SpriteRenderer>()?.Color = color;
    }

    static void ShowPicture(SceneObject node, Picture? picture)
    {
        node.Find<Image>()?.Picture = picture;
        node.Find<SpriteRenderer>()?.Picture = picture;
    }

    /// <summary>
    /// Gives the node's sprite and those of all descendants the same alpha, replacing their own but
    /// keeping their hue.
    /// </summary>
    static void FadeSprites(SceneObject node, float alpha)
    {
        if (node.Find<SpriteRenderer>() is { } sprite) sprite.Color = sprite.Color with { A = alpha };
        foreach (var child in node.Children) FadeSprites(child, alpha);
    }
}
