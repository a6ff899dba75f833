namespace UI;

/// <summary>How a hero draw is paid for.</summary>
public enum LotteryCostType { LC_None, LC_Free, LC_Item }

/// <summary>One of the tavern's two pools of heroes.</summary>
/// <param name="Pause">Time between two free draws, in seconds.</param>
public sealed record HeroPool(int Id, int TicketId, float Pause, TreasureTypeEnum Odds)
{
    public static readonly HeroPool Normal = new(
        Id: 2, CfgConst.NormalTicketId, Pause: MetaConfig.Free_Recruit_CD, TreasureTypeEnum.Crecruit);
    public static readonly HeroPool Advanced = new(
        Id: 3, CfgConst.AdvancedTicketId, Pause: LPlayer.AdvancedDrawCooldown, TreasureTypeEnum.Arecruit);

    public long Tickets => PlayerAssetsMgr.I.GetItemCountByID(TicketId);

    public Lottery Lottery => this == Normal ? LPlayer.I.LotteryNormal : LPlayer.I.LotteryAdvance;

    public long SecondsToFreeDraw => LPlayer.SecondsToFreeDraw(Lottery, Pause);

    public bool IsFree => LPlayer.IsFree(Lottery, Pause);

    /// <summary>The pool that the player can draw from right now; the normal pool if they can draw from both or neither.</summary>
    public static HeroPool Ready => !Normal.CanDraw && Advanced.CanDraw ? Advanced : Normal;

    bool CanDraw => IsFree || Tickets > 0;

    public static HeroPool Of(int id) => id == Normal.Id ? Normal : Advanced;
}
