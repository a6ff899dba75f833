namespace UI;

/// <summary>The level of a band of monsters.</summary>
public sealed class UIMapWidgetNpcTroop(Entity entity) : UIMapWidget(entity)
{
    Text level = null!;

    protected override void OnLoaded() => level = CreateElement("NpcTroop").Get<Text>("sp_level/lab_level");

    protected override void DoRefresh(EntityInfo info) => level.Value = $"{info.NpcTroop?.Level}";
}

/// <summary>The hero who leads a troop. From near, the lord's name stands below it.</summary>
public sealed class UIMapWidgetPlayerTroop(Entity entity) : UIMapWidget(entity)
{
    const float TroopAbove = 3, PortraitGap = 60;

    SceneObject portrait = null!;
    SceneObject namePlate = null!;
    Text name = null!;

    protected override void OnLoaded()
    {
        bool isOwn = RefEntity.EntityInfo is { IsPlayerSelfOwned: true };
        portrait = CreateElement(isOwn ? "PlayerSelfTroop" : "PlayerOtherTroop").Child("Root");
        if (isOwn) portrait.OnClick(RefEntity.OnClick);
        namePlate = CreateElement("PlayerTroopName").Child("Root");
        name = namePlate.Get<Text>("Text");
    }

    protected override void DoRefresh(EntityInfo info)
    {
        // Who fights has another portrait.
        portrait.Active = namePlate.Active = !info.IsInBattle();
        name.Value = UIMapWidgetHelper.GetPlayerNameWithColor(info);
        int leader = info.PlayerTroop?.heros is [var hero, ..] ? hero.cfgID : 0;
        if (info.IsPlayerSelfOwned && CH<CR8Hero>.I(leader) is { } row) Portrait.Picture = ResourceMgr.LoadSprite($"Art/{row.BattleIcon}");
    }

    protected override void Arrange(float unit) => portrait.RectTransform.AnchoredPosition = new(0, TroopAbove * unit + PortraitGap);

    Image Portrait => portrait.AllBelow<Image>(inactive: true).First(image => image.SceneObject.Name == "HeroImg");
}
