namespace Logic;

[Later("Map")]
public sealed class LEnergyGauge : Ins<LEnergyGauge>
{
    public void Init() { }
    public void DeInit() { }
}
