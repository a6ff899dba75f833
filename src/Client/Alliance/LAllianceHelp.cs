namespace Logic;

[Later("Alliance")]
public sealed class LAllianceHelp : Ins<LAllianceHelp>
{
    public int HelpListCount => 0;
}
