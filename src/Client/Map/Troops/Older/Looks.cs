namespace G4;

/// <summary>Shows one of several pictures of an object, each from a different angle.</summary>
public sealed class SpriteSelector : Component
{
    /// <summary>Angle of the first picture, in degrees.</summary>
    const float First = 180;

    /// <summary>Angle between two pictures, in degrees.</summary>
    const float Step = 72;

    public Picture[] sprites = [];

    /// <summary>Index of the current picture. Invalid values are ignored.</summary>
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

    /// <summary>Selects the picture whose angle is closest to this rotation around the vertical axis.</summary>
    public void SetRotation(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        float turn = float.RadiansToDegrees(MathF.Atan2(forward.X, forward.Z));
        Index = Enumerable.Range(0, sprites.Length).MinBy(side => MathF.Abs(MathF.IEEERemainder(First + Step * side - turn, 360)));
    }
}

/// <summary>Lets a mesh switch between the materials listed in its template.</summary>
public sealed class MeshMaterialGroup : Component
{
    public List<Material> materials = [];

    /// <summary>Index of the current material. Invalid values are ignored.</summary>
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
