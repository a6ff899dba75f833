using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>Finds the place from which a camera that looks along the field shows the thick of the fight as large as it can.</summary>
static class FightFraming
{
    const float Nearest = 15, Farthest = 29;

    /// <summary>So many standard deviations to each side hold a line of soldiers, but not one rider far out on the wing.</summary>
    const float Spread = 1.8f;

    /// <summary>Ground that shows beside the outermost figures.</summary>
    const float Margin = .5f;

    /// <summary>The fight gets this share of the view's height, so far below its middle: above is the horizon, below are the buttons.</summary>
    const float HeightShare = .45f, Drop = .16f;

    static readonly SpriteCampEnum[] Camps = [SpriteCampEnum.CAMP_SELF, SpriteCampEnum.CAMP_ENEMY];

    /// <summary>Half the width and height that the camera sees at a distance of 1.</summary>
    public static Vector2 HalfView(Camera camera) => new Vector2(camera.Aspect, 1) * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));

    /// <summary>Null while nobody stands.</summary>
    public static Vector3? PlaceFor(Camera camera)
    {
        if (Crowd() is not var (middle, deviation)) return null;

        var (forward, view) = (camera.Transform.Forward, HalfView(camera));
        var reach = deviation * Spread + new Vector3(Margin);
        float distance = Math.Clamp(Math.Max(reach.Z / view.X, reach.X * -forward.Y / (view.Y * HeightShare)), Nearest, Farthest);
        return middle + (camera.Transform.Up * view.Y * Drop - forward) * distance;
    }

    static (Vector3 Middle, Vector3 Deviation)? Crowd()
    {
        // The field lies far from the origin, where squares of floats would be too coarse.
        var origin = GameConfig.SceneMatrix.Translation;
        var (sum, squares, count) = (Vector3.Zero, Vector3.Zero, 0);
        foreach (var camp in Camps)
        {
            foreach (var unit in SpriteManager.I[camp].Active)
            {
                if (!unit.IsStanding) continue;

                var place = unit.MoveComp.WorldPos - origin;
                (sum, squares, count) = (sum + place, squares + place * place, count + 1);
            }
        }

        if (count == 0) return null;

        var mean = sum / count;
        return (origin + mean, Vector3.SquareRoot(Vector3.Abs(squares / count - mean * mean)));
    }
}
