namespace Logic;

[Later("Social")]
public sealed class LSocial : Ins<LSocial>
{
    public void Init() { }
    public void Reset() { }
}
