namespace G4;

/// <summary>Shows one of several pictures of the same thing, each seen from another side.</summary>
public sealed class SpriteSelector : Component
{
    /// <summary>The side from which the first picture is seen, in degrees.</summary>
    const float First = 180;

    /// <summary>The turn from each picture to the next, in degrees.</summary>
    const float Step = 72;

    public Picture[] sprites = [];

    /// <summary>The picture that is shown. A number that none has changes nothing.</summary>
    public int Index
    {
        get;
        set
        {
            if (value == field || (uint)value >= sprites.Length) return;

            field = value;
            SceneObject.Get<SpriteRenderer>().Picture = sprites[value];
        }
    } = -1;

    /// <summary>Shows the side that comes nearest to a turn about the upright.</summary>
    public void SetRotation(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        float turn = float.RadiansToDegrees(MathF.Atan2(forward.X, forward.Z));
        Index = Enumerable.Range(0, sprites.Length).MinBy(side => MathF.Abs(MathF.IEEERemainder(First + Step * side - turn, 360)));
    }
}

/// <summary>Lets a mesh change among the materials that its template lists.</summary>
public sealed class MeshMaterialGroup : Component
{
    public List<Material> materials = [];

    /// <summary>A number that none of them has changes nothing.</summary>
    public int MaterialIndex
    {
        get;
        set
        {
            if ((uint)value >= materials.Count) return;

            field = value;
            SceneObject.Get<MeshRenderer>().Material = materials[value];
        }
    }
}
