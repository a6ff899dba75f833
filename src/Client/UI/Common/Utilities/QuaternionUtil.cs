namespace UI;

public static class QuaternionUtil
{
    /// <summary>Expects angles in degrees, and replaces them by the quaternion.</summary>
    public static void Euler(ref float x, ref float y, ref float z, ref float w)
    {
        var q = Quaternion.FromEuler(new(x, y, z));
        x = q.X;
        y = q.Y;
        z = q.Z;
        w = q.W;
    }

    public static void MultiplyV3(float qx, float qy, float qz, float qw, ref float vx, ref float vy, ref float vz)
    {
        var v = Vector3.Transform(new(vx, vy, vz), new Quaternion(qx, qy, qz, qw));
        vx = v.X;
        vy = v.Y;
        vz = v.Z;
    }
}
