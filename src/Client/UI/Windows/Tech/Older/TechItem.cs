namespace UI;

/// <summary>A technology in the tree, with its level, and how much of the next level's price the player has.</summary>
public sealed class TechItem : Component
{
    public Text _levelTxt, _name, _currItemTxt;
    public Image _image;
    public Slider _slider;
    public SceneObject _arrow, lockGa, maxLevelObj;

    /// <summary>Shakes the lock while the player can pay for the first level.</summary>
    public Animation _lockedAnim;

    TechData? techData;

    public void InitData(TechData tech)
    {
        techData = tech;
        SceneObject.Name = $"tech_{tech.Type}";
        SceneObject.Active = true;
        Refresh();
    }

    protected override void OnStart() =>
        SceneObject.OnClick(() => PopupManager.I.ShowPanel<UITechDetail>(new UITechDetailData { Type = techData!.Type }));

    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.RefreshTech, Refresh, this);
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, Refresh, this);
    }

    protected override void OnDisable() => EventMgr.UnregisterEvent(this);

    void Refresh()
    {
        if (techData is not { } tech || (tech.MConfig ?? tech.MaxConfig) is not { } row) return;

        UIHelper.SetImage(_image, row.Icon, "BuildingTech");
        _name.Value = LocalizationMgr.Get(row.Name);
        _levelTxt.Value = LocalizationMgr.Format("Skill_Info_Level", tech.Level);
        maxLevelObj.Active = tech.MaxLevel;

        // The first level opens the lock.
        var cost = tech.UpgradeCost.FirstOrDefault();
        bool waitsForFirst = tech.Level == 0 && cost != null;
        lockGa.Active = tech.IsLocked || waitsForFirst;
        bool canUnlock = waitsForFirst && PlayerAssetsMgr.I.HaveAssets(tech.UpgradeCost) == "";
        _lockedAnim.Play(canUnlock ? "shake" : "rest");

        bool isRising = cost is { Val: > 0 } && !lockGa.Active && !tech.MaxLevel;
        ShowProgress(isRising ? cost : null);
    }

    /// <summary>Shows how much of the next level's price the player has.</summary>
    /// <param name="price">If null, the bar is hidden.</param>
    void ShowProgress(CValTypId_isi? price)
    {
        _slider.SceneObject.Active = price != null;
        _arrow.Active = false;
        _currItemTxt.Value = "";
        if (price == null) return;

        long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(price.Typ, price.Id);
        float share = (float)owned / price.Val;
        _currItemTxt.Value = $"{UIStringUtils.ExchangeValue(owned)}/{UIStringUtils.ExchangeValue(price.Val)}";
        _slider.Value = Math.Min(1, share);
        _arrow.Active = share >= 1;
    }
}
