using Skeln.Map;

namespace UI;

/// <summary>The player whose city or line-up was scouted, with a link to its location.</summary>
public sealed class UIMailScoutPlayerInfo : MailSection
{
    public Text _title, _fight, _Name, _posDes;
    public SceneObject _head;
    public Image _headFrame, _flagImg;
    public SceneObject? _jumpToPos;

    Coord? targetPos;

    public override void ShowInfo(MailModule module)
    {
        if (module.scoutPlayer is { } player) ShowInfo(player);
    }

    public void ShowInfo(MailContentScoutPlayer player)
    {
        targetPos = player.pos;
        _fight.Value = $"{LocalizationMgr.Get("MENU_city_level")}{player.intllLvl}";
        _Name.Value = UIHelper.Tagged(UIHelper.PlainName(player.unionNickName), UIHelper.PlainName(player.playerName), ColorText.YELLOW);
        _posDes.Value = player.pos == null ? "" : $"X:{MapMgr.I2I(player.pos.X)} Y:{MapMgr.I2I(player.pos.Z)}";

        var head = new PlayerIconWidget(_head);
        if (player.head is { useCustomHead: true, customHead: not "" } own)
            head.InitData(own.customHead);
        else
            head.InitData(player.avatarCfgID);
        _head.OnClick(() => UIOtherPlayerData.Open(player.playerID, overPanels: true), isAllowed: player.playerID != 0);

        UIHelper.SetNation(_flagImg, player.head?.nationalFlag ?? 0);
        _headFrame.Enabled = false;
    }

    protected override void OnCreate() => _jumpToPos.Alive?.OnClick(GoToTarget);

    void GoToTarget()
    {
        if (targetPos is { X: >= 0, Z: >= 0 } place)
            MainTabs.GoToPosition(MapMgr.I2F(place.X), MapMgr.I2F(place.Z), leaving: PopupManager.I.ClearAllDeepUI);
    }
}

/// <summary>The scouted line-ups with their heroes.</summary>
public sealed class UIMailScoutDefensive : MailSection
{
    public Text _title, _totalFight;
    public SceneObject _troopItemObj, _troopGrid, _notHaveTroop;

    public override void ShowInfo(MailModule module)
    {
        bool isOfCity = module.mailModuleCfgID == MailModuleKind.CityDefence;
        _title.Value = LocalizationMgr.Get(isOfCity ? "Troops_Defend_Team_Name" : "Map_Scout_Lineup");
        if (module.Lineup is { } lineup) ShowInfo(lineup);
    }

    public void ShowInfo(MailContentLineup seen)
    {
        _troopGrid.Active = seen.troops is [_, ..];
        _notHaveTroop.Active = seen.troops is [];
        _totalFight.Value = UIStringUtils.ExchangeValue(seen.troops.Sum(troop => troop.power), 1);
        UIHelper.FillList(_troopGrid, seen.troops, ShowTroop);
    }

    static void ShowTroop(SceneObject node, Lineup troop)
    {
        node.Get<Text>("troops_title/attack_di/power").Value = UIStringUtils.ExchangeValue(troop.power, 1);
        node.Get<Text>("troops_title/defense_di/power").Value = UIStringUtils.ExchangeValue(troop.soldiers.Values.Sum(), 1);
        UIHelper.FillList(node.Child("hero_group"), troop.heroes, (cell, hero) => UIHeroNewUtils.SetHeroItemData(
            cell, new HeroData(hero.heroID, hero.cfgID, hero.star, hero.level, exp: 0, starStep: 0, HeroStatusIdle)));
    }
}

/// <summary>Resources that an attack on the scouted location could plunder.</summary>
public sealed class UIMailScoutSpoils : MailSection
{
    public SceneObject _grid, _notHaveObj;

    public override void ShowInfo(MailModule module) => ShowInfo(module.plunder);

    public void ShowInfo(MailContentPlunder? plunder)
    {
        var spoils = plunder?.DefenderRss ?? [];
        _grid.Active = spoils is [_, ..];
        _notHaveObj.Active = spoils is [];
        UIHelper.FillList(_grid, spoils, (cell, item) =>
        {
            UIHelper.SetImage(cell.Get<Image>("icon"), Cfg.Helper.CfgAssetHelper.GetAssetIcon(item.typ, item.ID), "Item");
            cell.Get<Text>("Text").Value = UIStringUtils.ExchangeValue(item.val, 1);
        });
    }
}
