namespace UI;

public sealed class UIDefendGateHeroSelectData : PopupData
{
    public int doorPos, slotPos;
}

/// <summary>Lets the player choose a hero for a slot at a gate. Heroes in other slots aren't offered.</summary>
[Popup("Hero/UIDefendGateHeroSelect")]
public sealed class UIDefendGateHeroSelect : HeroChooser<UIDefendGateHeroSelect_HeroItem>
{
    public override int PanelId { get; set; } = 66;

    protected override bool CanDeselect => false;

    UIDefendGateHeroSelectData Place => (UIDefendGateHeroSelectData)Data!;

    protected override IEnumerable<HeroData> Candidates
    {
        get
        {
            var free = CityDefenseGameData.I.FreeHeroes;
            return HeroGameData.I.GetHeroById(InitialChoice) is { } present ? free.Append(present) : free;
        }
    }

    protected override long InitialChoice => CityDefenseGameData.I.DoorInfo[Place.doorPos].heroIds[Place.slotPos];

    protected override void OnChosen(long heroId) =>
        EventMgr.FireEvent(TEventType.OnUIDefendGateSelectHeroOk, heroId, Place.slotPos, Place.doorPos);

    [PopupEvent(TEventType.OnUIRefreshDefendGateRedIcon)]
    void OnDoorsChanged() => ShowChoices();
}

public sealed class UIDefendGateHeroSelect_HeroItem : HeroChoiceItem;
