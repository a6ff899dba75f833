namespace UI;

/// <summary>A rally member's portrait in the list. Clicking it opens their profile, unless it is the player's own.</summary>
public sealed class UIRallyListPlayerItem
{
    readonly SceneObject heroRoot, plus;
    readonly PlayerIconWidget playerIcon;

    public UIRallyListPlayerItem(SceneObject root)
    {
        heroRoot = root.Child("Head");
        plus = root.Child("Add");
        playerIcon = new(root.Child("Head/Head_q5"));
        playerIcon.AddListener(EventTriggerType.Click, (_, _) => ShowProfile(Troop));
    }

    public RallyTroopDetail? Troop { get; private set; }

    public bool IsHaveHero => heroRoot.Active;

    public void Refresh(RallyTroopDetail? troop)
    {
        Troop = troop;
        heroRoot.Active = troop != null;
        plus.Active = troop == null;
        playerIcon.InitData(troop?.pHead);
    }

    public static void ShowProfile(RallyTroopDetail? troop)
    {
        if (troop != null && troop.ownerID != LPlayer.I.PlayerID)
            UIOtherPlayerData.Open(troop.ownerID, overPanels: true);
    }
}
