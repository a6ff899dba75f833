using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>Finds the place from which a camera that looks along the field shows the whole fight as large as it can.</summary>
static class FightFraming
{
    /// <summary>The shape of view for which the field is laid out. A wider one shows more at both sides.</summary>
    public const float UsualAspect = 9 / 16f;

    const float Nearest = 11;
    const float Farthest = 34;

    /// <summary>
    /// This many standard deviations from the middle hold both wings, but not one rider who has strayed far from all others.
    /// </summary>
    const float Spread = 3.2f;

    /// <summary>How far the rim of a figure is from the place of its unit.</summary>
    const float Margin = .6f;

    /// <summary>The share of the view's height that the fight gets: above is the horizon, below are the buttons.</summary>
    const float HeightShare = .45f;

    /// <summary>How far the fight stands below the middle of the view, as a share of half its height.</summary>
    const float Drop = .16f;

    /// <summary>The health over the figure included.</summary>
    const float FigureHeight = 1.5f;

    /// <summary>A wide view shows at least this much of the field, however few fight.</summary>
    const float LeastWidth = 8, LeastHeight = 4;

    /// <summary>The units of a screen, in which the bars at its rims are measured.</summary>
    const float ScreenHeight = 1920;

    /// <summary>What a wide view keeps free: above the curtain and a strip of the land, below the faces of the heroes.</summary>
    static readonly Vector4 wideRims = new(120, 240, 120, 290);

    static readonly SpriteCampEnum[] camps = [SpriteCampEnum.CAMP_SELF, SpriteCampEnum.CAMP_ENEMY];

    /// <summary>Where the units stand now; kept, since it is filled in every frame of a fight.</summary>
    static readonly List<Vector3> places = [];

    /// <summary>The room at both sides: from 0 in the usual view to 1 in one that leaves as much as a closer camera can use.</summary>
    public static float RoomBeside(Camera camera) => Math.Clamp(4 * (1 - UsualAspect / camera.Aspect), 0, 1);

    /// <summary>Null while nobody stands.</summary>
    /// <param name="menuHeight">What the main menu takes at the foot of the screen: the fight stands above it.</param>
    public static Vector3? PlaceFor(Camera camera, float menuHeight)
    {
        // The field lies far from the origin, where squares of floats would be too coarse.
        var origin = GameConfig.SceneMatrix.Translation;
        FindPlaces(origin);
        if (places.Count == 0) return null;

        var (least, most) = Bounds();
        var usual = UsualPlaceFor(camera, least, most, menuHeight);
        float room = RoomBeside(camera);
        if (room == 0) return origin + usual;

        return origin + Vector3.Lerp(usual, WidePlaceFor(camera, least, most, menuHeight), room);
    }

    static Vector3 UsualPlaceFor(Camera camera, Vector3 least, Vector3 most, float menuHeight)
    {
        var middle = (least + most) / 2;
        var forward = camera.Transform.Forward;
        var right = camera.Transform.Right;
        var up = camera.Transform.Up;
        var view = camera.HalfView;

        float distance = Nearest;
        foreach (var place in places)
        {
            // What is nearer to the camera than the middle needs more room.
            var offset = Vector3.Clamp(place, least, most) - middle;
            float wide = (Math.Abs(Vector3.Dot(offset, right)) + Margin) / view.X;
            float high = (Math.Abs(Vector3.Dot(offset, up)) + Margin) / (view.Y * HeightShare);
            distance = Math.Max(distance, Math.Max(wide, high) - Vector3.Dot(offset, forward));
        }

        float drop = Drop - menuHeight / ScreenHeight;
        return middle + (up * view.Y * drop - forward) * Math.Min(distance, Farthest);
    }

    static Vector3 WidePlaceFor(Camera camera, Vector3 least, Vector3 most, float menuHeight)
    {
        var view = new ViewFitting(camera, camera.Transform.Rotation);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            view.Add((least + most) / 2, new Vector2(LeastWidth, LeastHeight) * side / 2);
        foreach (var place in places)
        {
            var feet = Vector3.Clamp(place, least, most);
            view.Add(feet, new(-Margin, 0));
            view.Add(feet, new(Margin, FigureHeight));
        }

        return view.Place(wideRims with { W = wideRims.W + menuHeight });
    }

    static void FindPlaces(Vector3 origin)
    {
        places.Clear();
        foreach (var camp in camps)
        {
            foreach (var unit in SpriteManager.I[camp].Active)
                if (unit.IsStanding) places.Add(unit.MoveComp.WorldPos - origin);
        }
    }

    /// <summary>The box around all who stand, without strays.</summary>
    static (Vector3 Least, Vector3 Most) Bounds()
    {
        var sum = Vector3.Zero;
        var squares = Vector3.Zero;
        var least = places[0];
        var most = places[0];
        foreach (var place in places)
        {
            sum += place;
            squares += place * place;
            least = Vector3.Min(least, place);
            most = Vector3.Max(most, place);
        }

        var mean = sum / places.Count;
        var far = Vector3.SquareRoot(Vector3.Abs(squares / places.Count - mean * mean)) * Spread;
        return (Vector3.Max(least, mean - far), Vector3.Min(most, mean + far));
    }
}
