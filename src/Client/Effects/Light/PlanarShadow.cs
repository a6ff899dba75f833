namespace Skeln;

/// <summary>
/// Casts the shadows of meshes onto a plane. The shader "Lit/PlanarShadow" flattens everything it draws onto the plane, away from the
/// light.
/// </summary>
public sealed class PlanarShadow : Component
{
    /// <summary>Distance of the shadow above the plane.</summary>
    const float GroundOffset = .001f;

    /// <summary>The plane that receives the shadow. Its normal is the up direction of this transform.</summary>
    public Transform? receiverPlaneGameObj;

    public DirectionalLight? targetLight;

    Matrix4x4 projectionMatrix;

    protected override void OnUpdate()
    {
        if (receiverPlaneGameObj.Alive is not { } plane || targetLight.Alive is not { } light) return;

        var next = CalculateProjectionMatrix(plane.Position, plane.Up, -light.Transform.Forward);
        if (next == projectionMatrix) return;

        projectionMatrix = next;
        Shader.Global.Set("_PlanarShadowProjectionMatrix", next);
    }

    /// <param name="toLight">The direction from the plane to the light.</param>
    public static Matrix4x4 CalculateProjectionMatrix(Vector3 onPlane, Vector3 up, Vector3 toLight)
    {
        var plane = new Vector4(up, -Vector3.Dot(onPlane, up));
        var light = new Vector4(toLight, 0);
        float rise = Vector4.Dot(plane, light);
        var flattened = new Matrix4x4();
        for (int row = 0; row < 4; row++)
        {
            for (int column = 0; column < 4; column++)
                flattened[row, column] = (row == column ? rise : 0) - plane[row] * light[column];
        }

        return flattened * Matrix4x4.CreateTranslation(up * GroundOffset);
    }
}
