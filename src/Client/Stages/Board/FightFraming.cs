using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>Finds the position from which a camera that looks along the battlefield shows the whole fight as large as possible.</summary>
static class FightFraming
{
    /// <summary>Aspect ratio that the battlefield is designed for. A wider view shows more on both sides.</summary>
    public const float DefaultAspect = 9 / 16f;

    const float MinDistance = 11;
    const float MaxDistance = 34;

    /// <summary>Units that are further from the centre than this number of standard deviations may be out of view.</summary>
    const float Spread = 3.2f;

    /// <summary>Distance from a unit's position to the edge of its figure.</summary>
    const float Margin = .6f;

    /// <summary>Share of a 9:16 view's height that is used for the fight. The horizon is above it, and the buttons are below.</summary>
    const float HeightShare = .45f;

    /// <summary>How far the fight is below the centre of the view, as a share of half the view's height.</summary>
    const float Drop = .16f;

    /// <summary>Includes the health bar above the figure.</summary>
    const float FigureHeight = 1.5f;

    /// <summary>Minimum area that a wide view shows, even if there are only a few units.</summary>
    const float MinWidth = 8, MinHeight = 4;

    /// <summary>Height of the screen in the units that are used for the bars at its edges.</summary>
    const float ScreenHeight = 1920;

    /// <summary>
    /// Space that a wide view keeps free: at the top for the curtain and a strip of scenery, at the bottom for the heroes' portraits.
    /// </summary>
    static readonly Vector4 wideMargins = new(120, 240, 120, 290);

    static readonly SpriteCampEnum[] camps = [SpriteCampEnum.CAMP_SELF, SpriteCampEnum.CAMP_ENEMY];

    /// <summary>Current positions of the units, relative to the battlefield. Reused to avoid allocations.</summary>
    static readonly List<Vector3> places = [];

    /// <summary>Returns how much room there is on both sides, from 0 for an aspect ratio of 9:16 to 1 for 3:4 and above.</summary>
    public static float SpareWidthRatio(Camera camera) => Math.Clamp(4 * (1 - DefaultAspect / camera.Aspect), 0, 1);

    /// <summary>Returns null if no units are standing.</summary>
    /// <param name="menuHeight">Height of the main menu at the bottom of the screen. The fight is shown above it.</param>
    public static Vector3? CameraPositionFor(Camera camera, float menuHeight)
    {
        // Use positions relative to the battlefield, which is so far from the origin that the squares of floats would be too imprecise.
        var origin = GameConfig.SceneMatrix.Translation;
        CollectPositions(origin);
        if (places.Count == 0) return null;

        var (min, max) = Bounds();
        var usual = DefaultPositionFor(camera, min, max, menuHeight);
        float room = SpareWidthRatio(camera);
        if (room == 0) return origin + usual;

        return origin + Vector3.Lerp(usual, WidePositionFor(camera, min, max, menuHeight), room);
    }

    static Vector3 DefaultPositionFor(Camera camera, Vector3 min, Vector3 max, float menuHeight)
    {
        var middle = (min + max) / 2;
        var forward = camera.Transform.Forward;
        var right = camera.Transform.Right;
        var up = camera.Transform.Up;
        var view = camera.HalfView;

        float distance = MinDistance;
        foreach (var place in places)
        {
            // Units that are closer to the camera than the centre need more room.
            var offset = Vector3.Clamp(place, min, max) - middle;
            float wide = (Math.Abs(Vector3.Dot(offset, right)) + Margin) / view.X;
            float high = (Math.Abs(Vector3.Dot(offset, up)) + Margin) / (view.Y * HeightShare);
            distance = Math.Max(distance, Math.Max(wide, high) - Vector3.Dot(offset, forward));
        }

        float drop = Drop - menuHeight / ScreenHeight;
        return middle + (up * view.Y * drop - forward) * Math.Min(distance, MaxDistance);
    }

    static Vector3 WidePositionFor(Camera camera, Vector3 min, Vector3 max, float menuHeight)
    {
        var view = new ViewFitter(camera, camera.Transform.Rotation);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            view.Add((min + max) / 2, new Vector2(MinWidth, MinHeight) * side / 2);
        foreach (var place in places)
        {
            var feet = Vector3.Clamp(place, min, max);
            view.Add(feet, new(-Margin, 0));
            view.Add(feet, new(Margin, FigureHeight));
        }

        return view.Place(wideMargins with { W = wideMargins.W + menuHeight });
    }

    static void CollectPositions(Vector3 origin)
    {
        places.Clear();
        foreach (var camp in camps)
        {
            foreach (var unit in SpriteManager.I[camp].Active)
                if (unit.IsStanding) places.Add(unit.MoveComp.WorldPos - origin);
        }
    }

    /// <summary>Returns the box around all units that are standing, without outliers.</summary>
    static (Vector3 Least, Vector3 Most) Bounds()
    {
        var sum = Vector3.Zero;
        var squares = Vector3.Zero;
        var min = places[0];
        var max = places[0];
        foreach (var place in places)
        {
            sum += place;
            squares += place * place;
            min = Vector3.Min(min, place);
            max = Vector3.Max(max, place);
        }

        var mean = sum / places.Count;
        var far = Vector3.SquareRoot(Vector3.Abs(squares / places.Count - mean * mean)) * Spread;
        return (Vector3.Max(min, mean - far), Vector3.Min(max, mean + far));
    }
}
