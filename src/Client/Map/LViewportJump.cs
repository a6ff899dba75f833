namespace Logic;

[Later("Map")]
public sealed class LViewportJump : SessionIns<LViewportJump>
{
    public bool IsPosVaild(Vector3 position) => false;
}
