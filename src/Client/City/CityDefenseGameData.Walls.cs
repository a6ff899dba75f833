namespace Game.Data;

// What the city's walls can still take. A point comes back with each interval, so all follows from the time when they are whole.
public sealed partial class CityDefenseGameData
{
    /// <summary>The points as the server has told them last; below 0 the city has fallen.</summary>
    public int RemainCityDefine { get; private set; } = (int)MetaConfig.CastleDurabilityValue;

    /// <summary>When the walls are whole again, in the server's milliseconds; 0 or a time that is over when they are.</summary>
    public long RecoverTime { get; private set; }

    /// <summary>The points that are there now.</summary>
    public int CurrentPoints
    {
        get
        {
            bool isInRuins = RemainCityDefine < 0 && RecoverTime == 0;
            return isInRuins ? 0 : PointsAt(getMaxDefine(), getRecover(), RecoverTime);
        }
    }

    /// <summary>The most points, with the player's bonus.</summary>
    public float getMaxDefine() => MetaConfig.CastleDurabilityValue + BonusOf(GameConfig.PROP_Castle_DurabilityMax);

    /// <summary>The seconds in which a point comes back, with the player's bonus.</summary>
    public float getRecover() => MetaConfig.CastleDurabilityRecoverTime - BonusOf(GameConfig.PROP_Castle_DurabilityRecover);

    /// <summary>What is left of walls that are whole at that time.</summary>
    /// <param name="secondsEach">The seconds in which a point comes back.</param>
    public static int PointsAt(float most, float secondsEach, long wholeAt)
    {
        if (secondsEach <= 0) return (int)most;

        double missing = Math.Max(0, wholeAt - GameTime.Time) / (secondsEach * 1000.0);
        return Math.Max(0, (int)most - (int)Math.Ceiling(missing));
    }

    public void InitCityProtectInfo(int armor, long finalRecoverTs)
    {
        RemainCityDefine = armor;
        RecoverTime = finalRecoverTs;
    }

    /// <summary>Tells the player when his city has fallen. It is built anew somewhere else as soon as he has read that.</summary>
    public void CheckCityReSet()
    {
        string title = LocalizationMgr.Get("Castle_Durability_Destory_Title");
        if (RemainCityDefine >= 0 || CurrentPoints > 0 || IsAsked(title)) return;

        var rebuildOnClose = new MsgCloseBtnParam { func = _ => MessageMgr.Send(new CityReSetReq()) };
        UIMsgBox.Push(
            EMsgBoxType.one, title, LocalizationMgr.Get("Castle_Durability_Destory_Desc"), isOpenSecondBtn: false, OpenSecondEnum.Gold,
            new(LocalizationMgr.Get("MENU_ok_cap")), closedata: rebuildOnClose);
    }

    /// <summary>Whether this question is open already. Each further attack would ask it again.</summary>
    static bool IsAsked(string title) =>
        PopupManager.I.FindPopupFromPool<UIMsgBox>() is { IsShow: true, Data: UIMsgBoxInitData shown } && shown.Title == title;

    static float BonusOf(int property) => (float)PlayerGameData.I.PropData.GetPropValue(property);

    void ListenToWalls() => MessageMgr.RegisterMsg<CityDefenseNtf>(this, notice =>
    {
        InitCityProtectInfo(notice.curValue, notice.recoverTime);
        if (WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.WORLD) CheckCityReSet();
    });
}
