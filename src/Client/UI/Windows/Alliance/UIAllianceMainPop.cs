namespace UI;

/// <summary>Template references to the leader's seat, the row of positions and the member list.</summary>
public sealed class UIAllianceMainPop : UIAllianceMember
{
    public UIOfficialItem Master;
    public ScrollArea SRectNobility;
}
