// The windows of the war for the throne, which opens with the alliances' land.
namespace UI;

[Later("Alliance")]
public sealed class UIActivityThroneWarRank : BasePopup;

[Later("Alliance")]
public sealed class UIThroneWarTroopList : BasePopup;

[Later("Alliance")]
public sealed class UIThroneWarKingManage : BasePopup;

[Later("Alliance")]
public sealed class UIThroneWarGiftRecordList : BasePopup;

public enum SelectRoleType { NONE, POSITION, GIFT }

public sealed class UIThroneWarSelectRoleData : PopupData
{
    public SelectRoleType selectRoleType;
    public int typeId, maxCount;
}

[Later("Alliance")]
public sealed class UIThroneWarSelectRole : BasePopup;
