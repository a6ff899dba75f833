namespace UI;

/// <summary>Names the leader's seat, the row of positions and the list of members in a template.</summary>
public sealed class UIAllianceMainPop : UIAllianceMember
{
    public UIOfficialItem Master;
    public ScrollArea SRectNobility;
}
