using Dizi.UI;

namespace Dizi.Game.Data;

// Draws of soldiers: their price, the luck that increases with them, and the server's answers.
public sealed partial class HeroGameData
{
    /// <summary>Number of draws that have been paid for so far. A draw from an expensive pool counts as several ordinary ones.</summary>
    public int GoldNumCha { get; set; }

    public int LuckyValue { get; set; }

    /// <summary>The offer of a lucky draw, until the player has chosen from it.</summary>
    public List<TypIDVal> LuckRewards { get; set; } = [];

    /// <summary>
    /// Whether the last ordinary draw brought a new kind of soldier, or a higher level than any before. Only compares it with soldiers that
    /// the player has had since the login.
    /// </summary>
    public bool IsLastDrawNew { get; private set; }

    public int MaxGoldCostCount => TableSet.Current.All<CArmyDrawCost>().Count;

    public int GetCurrDrawCost(int cfgID) => TableSet.Current.Get<CArmyDrawMode>(cfgID).Cost * TableSet.Current.DrawPrice(GoldNumCha);

    /// <summary>Whether the next draw is free and offers a choice.</summary>
    public bool IsLuckyTime() => LuckRewards is not [] || LuckyValue >= TableSet.Current.FullLuck;

    /// <summary>Draws a soldier. Has no effect until the previous draw has been answered.</summary>
    public void RandomSoliderReq(int poolType)
    {
        if (MessageMgr.IsAnswerPending(typeof(RandomSoliderAck))) return;

        if (!IsLuckyTime() && CurrencyGameData.I.ResGold < GetCurrDrawCost(poolType))
        {
            FloatTips.FloatKey("ERRCODE_assetcountcoin");
            return;
        }

        MessageMgr.Send(new RandomSoliderReq { id = poolType });
    }

    void SubscribeToDraws()
    {
        MessageMgr.RegisterMsg<RandomSoliderAck>(this, OnDrawn);
        MessageMgr.RegisterMsg<RandomSoliderGetLuckAck>(this, OnLuckClaimed);
        MessageMgr.RegisterMsg<SoldierDrawsNtf>(this, OnDrawsReceived);
    }

    void OnDrawn(RandomSoliderAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        int luckBefore = LuckyValue;
        LuckyValue = answer.LuckVal;
        if (answer.soldiers is [var drawn])
        {
            GoldNumCha += TableSet.Current.Get<CArmyDrawMode>(answer.id).Cost;
            IsLastDrawNew = IsNewKindOrLevel(TableSet.Current.Get<CArmy>(drawn.ID));
            UpdateSoliderOwner(drawn.ID, isOwn: true);
        }
        else
        {
            LuckRewards = answer.soldiers;
        }

        EventMgr.FireEvent(TEventType.RandomSoliderAck, answer, luckBefore);

        // The stage's screen shows the card. If the player has left that screen, show the soldier on the current one.
        if (answer.soldiers is [_] && !WndMgr.IsUIShow<UILevel>()) UIGetRewardList.Show(answer.soldiers);
    }

    void OnDrawsReceived(SoldierDrawsNtf notice)
    {
        GoldNumCha = notice.times;
        LuckyValue = notice.luck;
        LuckRewards = notice.offer;
        EventMgr.FireEvent(TEventType.SoldierDrawsReceived);
    }

    void OnLuckClaimed(RandomSoliderGetLuckAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        LuckRewards = [];
        UpdateSoliderOwner(answer.soldier.ID, isOwn: true);
        EventMgr.FireEvent(TEventType.RandomSoliderGetLuckAck, answer);
    }
}
