namespace Logic;

[Later("Map")]
public sealed class LViewportJump : Ins<LViewportJump>
{
    public bool IsPosVaild(Vector3 position) => false;
}
