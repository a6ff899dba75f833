namespace Platform;

/// <summary>Operations on vectors and rotations that the class library lacks.</summary>
public static class VectorExtensions
{
    const float Tiny = 1e-5f;

    extension(Vector2 v)
    {
        /// <summary>The normalised vector, or zero if it has almost no length. Normalize would return NaN for zero.</summary>
        public Vector2 Unit
        {
            get
            {
                float length = v.Length();
                return length > Tiny ? v / length : default;
            }
        }

        /// <summary>(x, 0, y)</summary>
        public Vector3 OnGround => new(v.X, 0, v.Y);
    }

    extension(Vector3 v)
    {
        /// <summary>The normalised vector, or zero if it has almost no length. Normalize would return NaN for zero.</summary>
        public Vector3 Unit
        {
            get
            {
                float length = v.Length();
                return length > Tiny ? v / length : default;
            }
        }

        public Vector2 XY => new(v.X, v.Y);
        public Vector2 XZ => new(v.X, v.Z);
    }

    extension(Quaternion q)
    {
        /// <summary>Turns about z, then x, then y.</summary>
        public static Quaternion FromEuler(Vector3 degrees)
        {
            var radians = Vector3.DegreesToRadians(degrees);
            return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
        }

        /// <summary>Turns the z axis into that direction, without rolling.</summary>
        public static Quaternion Facing(Vector3 direction)
        {
            float yaw = MathF.Atan2(direction.X, direction.Z);
            float pitch = MathF.Atan2(-direction.Y, direction.XZ.Length());
            return Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
        }

        /// <summary>Rotation about x, y and z in degrees, each from 0 to less than 360.</summary>
        public Vector3 Euler
        {
            get
            {
                var m = Matrix4x4.CreateFromQuaternion(Quaternion.Normalize(q));
                float level = MathF.Sqrt(m.M31 * m.M31 + m.M33 * m.M33);
                float pitch = MathF.Atan2(-m.M32, level);

                // When looking straight up or down, yaw and roll are the same rotation.
                var radians = level < 1e-4f
                    ? new Vector3(pitch, MathF.Atan2(-m.M13, m.M11), 0)
                    : new Vector3(pitch, MathF.Atan2(m.M31, m.M33), MathF.Atan2(m.M12, m.M22));
                return WrapDegrees(Vector3.RadiansToDegrees(radians));
            }
        }
    }

    internal static Vector3 WrapDegrees(Vector3 degrees)
    {
        return new(Wrap(degrees.X), Wrap(degrees.Y), Wrap(degrees.Z));

        // A rounding error just below 0 must not become 360.
        static float Wrap(float angle)
        {
            float wrapped = angle - 360 * MathF.Floor(angle / 360);
            return wrapped < 359.9995f ? wrapped : 0;
        }
    }
}
