namespace UI;

/// <summary>Shows the portraits of the participants in a fight.</summary>
static class ReportPortraits
{
    /// <summary>Shows the reader's current portrait, but those of other players as they were at the time of the fight.</summary>
    public static void Show(SceneObject head, MCBIPlayerInfo player)
    {
        if (player.playerID != 0 && player.playerID == LPlayer.I.PlayerID)
            head.GetOrAdd<SelfHeadIconCompent>();
        else if (player.typ == OwnerTypeNpcOwner)
            ShowNpc(head, player.npcTroopCfgID);
        else
            new PlayerIconWidget(head).InitData(player.icon);
    }

    /// <summary>Shows the portrait for one side of a bonus comparison, which doesn't contain player ids.</summary>
    public static void Show(SceneObject head, MCBBBuffInfo side)
    {
        if (side.typ == OwnerTypeNpcOwner)
            ShowNpc(head, side.npcTroopCfgID);
        else
            new PlayerIconWidget(head).InitData(side.icon);
    }

    static void ShowNpc(SceneObject head, int troopClass)
    {
        var portrait = new PlayerIconWidget(head);
        portrait.InitData(0, async: false);
        portrait.SetFrame(false);
        int picture = CH<CR8NpcTroopClass>.I(troopClass)?.DisplayKey ?? ConfigID.DEFAULT_HEADDK;
        UIHelper.SetImage(head.Get<Image>("Mask/Icon"), picture, "PlayerHead");
    }
}
