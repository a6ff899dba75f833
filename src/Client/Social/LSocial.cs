namespace Logic;

[Later("Social")]
public sealed class LSocial : SessionIns<LSocial>
{
    public void Init() { }
}
