namespace Logic;

[Later("Alliance")]
public sealed class LAllianceAltar : Ins<LAllianceAltar>
{
    public bool OnceRedPoint => false;
}
