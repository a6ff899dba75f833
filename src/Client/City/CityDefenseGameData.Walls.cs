namespace Game.Data;

// The durability of the city's walls. They regain a point per interval, so it can be calculated from the time at which they are whole.
public sealed partial class CityDefenseGameData
{
    /// <summary>The latest points from the server. Negative if the city has fallen.</summary>
    public int RemainCityDefine { get; private set; } = (int)MetaConfig.CastleDurabilityValue;

    /// <summary>Server time in milliseconds at which the walls are whole again. 0 or in the past if they aren't being restored.</summary>
    public long RecoverTime { get; private set; }

    /// <summary>The points at this moment.</summary>
    public int CurrentPoints
    {
        get
        {
            bool isInRuins = RemainCityDefine < 0 && RecoverTime == 0;
            return isInRuins ? 0 : PointsAt(getMaxDefine(), getRecover(), RecoverTime);
        }
    }

    /// <summary>Maximum number of points, including the player's bonus.</summary>
    public float getMaxDefine() => MetaConfig.CastleDurabilityValue + BonusOf(GameConfig.PROP_Castle_DurabilityMax);

    /// <summary>Seconds that it takes to regain a point, including the player's bonus.</summary>
    public float getRecover() => MetaConfig.CastleDurabilityRecoverTime - BonusOf(GameConfig.PROP_Castle_DurabilityRecover);

    /// <summary>Current points of walls that will be whole at the given time.</summary>
    /// <param name="secondsEach">Seconds that it takes to regain a point.</param>
    public static int PointsAt(float maxPoints, float secondsEach, long wholeAt)
    {
        if (secondsEach <= 0) return (int)maxPoints;

        double missing = Math.Max(0, wholeAt - GameTime.Time) / (secondsEach * 1000.0);
        return Math.Max(0, (int)maxPoints - (int)Math.Ceiling(missing));
    }

    public void InitCityProtectInfo(int armor, long finalRecoverTs)
    {
        RemainCityDefine = armor;
        RecoverTime = finalRecoverTs;
    }

    /// <summary>Tells the player if their city has fallen. It is rebuilt somewhere else when they close the message.</summary>
    public void CheckCityReSet()
    {
        string title = LocalizationMgr.Get("Castle_Durability_Destory_Title");
        if (RemainCityDefine >= 0 || CurrentPoints > 0 || IsPromptOpen(title)) return;

        var rebuildOnClose = new MsgCloseBtnParam { func = _ => MessageMgr.Send(new CityReSetReq()) };
        UIMsgBox.Push(
            EMsgBoxType.one, title, LocalizationMgr.Get("Castle_Durability_Destory_Desc"), isOpenSecondBtn: false, OpenSecondEnum.Gold,
            new(LocalizationMgr.Get("MENU_ok_cap")), closedata: rebuildOnClose);
    }

    /// <summary>Whether the message is already open.</summary>
    static bool IsPromptOpen(string title) =>
        PopupManager.I.FindPopupFromPool<UIMsgBox>() is { IsShow: true, Data: UIMsgBoxInitData shown } && shown.Title == title;

    static float BonusOf(int property) => (float)PlayerGameData.I.PropData.GetPropValue(property);

    void SubscribeToWalls() => MessageMgr.RegisterMsg<CityDefenseNtf>(this, notice =>
    {
        InitCityProtectInfo(notice.curValue, notice.recoverTime);
        if (WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD) CheckCityReSet();
    });
}
