namespace Logic;

[Later("City")]
public sealed class LWallFlag : Ins<LWallFlag>
{
    public void Init() { }
    public void DeInit() { }
}
