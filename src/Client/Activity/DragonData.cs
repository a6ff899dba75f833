namespace Logic;

[Later("Activity")]
public sealed class DragonData : Ins<DragonData>
{
    public void RegMsg() { }
    public void Init() { }
    public void DeInit() { }
}
