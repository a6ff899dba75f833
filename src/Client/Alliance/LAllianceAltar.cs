namespace Logic;

[Later("Alliance")]
public sealed class LAllianceAltar : SessionIns<LAllianceAltar>
{
    public bool OnceRedPoint { get; set; }
}
