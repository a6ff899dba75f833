namespace Render;

[Later("Map")]
public sealed class EntityCity
{
    public static bool s_FirstEnter;
}
