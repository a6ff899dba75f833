namespace Logic;

[Later("City")]
public sealed class LWallFlag : SessionIns<LWallFlag>
{
    public void Init() { }
}
