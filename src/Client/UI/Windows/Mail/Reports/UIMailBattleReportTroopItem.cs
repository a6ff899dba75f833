namespace UI;

/// <summary>A troop in a report, with its first hero, initial size and losses.</summary>
public sealed class UIMailBattleReportTroopItem : Component
{
    public Text title, power, loss;
    public Slider slider;
    public SceneObject restrain;
    public UIMailBattleReportHeroItem hero;

    /// <param name="stat">Null if the report contains no data about this troop.</param>
    public void InitData(MCBIHeroInfo leader, MCBLITroopStat? stat, MCBIPlayerInfo player, bool showRestrain)
    {
        title.Value = LocalizationMgr.Format("MAIL_Troops", MailFormatter.GetHisBattlePlayerTitle(player, isNeedUnionNickColor: false));
        restrain.Active = showRestrain;

        power.Value = UIStringUtils.ExchangeCostValue(stat?.total ?? leader.power);
        loss.Value = stat == null ? "" : UIStringUtils.ExchangeCostValue(-ReportSide.LossOf(stat));
        slider.Value = stat == null ? 1
            : stat.total < 1 ? 0
            : Math.Max(0, (float)stat.left / stat.total);
        hero.InitData(leader, player);
    }
}

/// <summary>A hero in a report. Ordinary monsters are shown as the leader from their table row, others with their own picture.</summary>
public sealed class UIMailBattleReportHeroItem : Component
{
    public void InitData(MCBIHeroInfo hero, MCBIPlayerInfo player)
    {
        if (player.typ != OwnerTypeNpcOwner)
        {
            UIHeroNewUtils.SetData(SceneObject, hero.cfgID, hero.lv, hero.star);
            return;
        }

        if (CH<CR8NpcTroopClass>.I(player.npcTroopCfgID) is not { } kind) return;

        string level = LocalizationMgr.Format("MAIL_radar_player_level", hero.lv);
        var leader = CH<CR8Hero>.I(kind.LeaderComposition.FirstOrDefault()?.Id ?? 0);
        string portrait = kind.Type == NpcType.Classic ? leader?.Icon1 ?? "" : $"{kind.DisplayKey}";
        UIHeroNewUtils.SetData(SceneObject, kind.NPCRank, portrait, level, kind.NPCType, kind.NPCStar);
    }
}
