namespace Logic;

[Later("Map")]
public sealed class LEnergyGauge : SessionIns<LEnergyGauge>
{
    public void Init() { }
}
