namespace Logic;

[Later("Alliance")]
public sealed class LAllianceHelp : SessionIns<LAllianceHelp>
{
    public int HelpListCount => 0;
}
