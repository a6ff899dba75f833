namespace Logic;

[Later("Activity")]
public sealed class DragonData : Ins<DragonData>
{
    public void RegMsg() { }
    public void Init() { }
    public void DeInit() { }

    /// <summary>Of the technology of that quality; 0 while it is locked.</summary>
    public int TechLevel(int quality) => 0;
}
