namespace UI;

/// <summary>A fixed speed-up time.</summary>
public sealed class SpeedUpItemData
{
    /// <summary>Localization key of the name.</summary>
    public string Name = "";

    /// <summary>In seconds.</summary>
    public int Time;

    /// <summary>If the background is null, the cell keeps its own.</summary>
    public Picture? bg, img;
}

/// <summary>The speed-up times that a template offers.</summary>
public sealed class UISpeedUpItemList : Component
{
    public List<SpeedUpItemData> ItemDataList = [];
}

/// <summary>A speed-up time with its button, which is greyed out if the player doesn't have enough speed-up time.</summary>
public sealed class SpeedUpItem : UIGridItem
{
    public Image icon, bg;
    public Text labName;
    public SceneObject objBtn;

    public override void InitData(object? data)
    {
        if (data is not Data(var amount, var callback)) return;

        labName.Value = LocalizationMgr.Get(amount.Name);
        icon.Picture = amount.img;
        if (amount.bg != null) bg.Picture = amount.bg;
        objBtn.OnClick(() => callback(amount), unless: () => UISpeedUp.ReasonAgainst(amount.Time));
    }

    public sealed record Data(SpeedUpItemData ItemData, Action<SpeedUpItemData> Callback);
}
