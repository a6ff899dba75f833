namespace UI;

[Later("Login")]
public sealed class UIPauseServerUpdate : BasePopup;

public sealed class UIPauseServerUpdateData : UIData
{
    public long endTime;
    public int ServerID;
}
