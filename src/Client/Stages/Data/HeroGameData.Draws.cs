using Dizi.UI;

namespace Dizi.Game.Data;

// The draws: their price, the luck that grows with them, and their answers.
public sealed partial class HeroGameData
{
    /// <summary>The draws paid for so far, in ordinary ones: a dear pool counts several times.</summary>
    public int GoldNumCha { get; set; }

    public int LuckyValue { get; set; }

    /// <summary>The offer of a lucky draw from which nothing has been taken yet.</summary>
    public List<TypIDVal> LuckRewards { get; set; } = [];

    /// <summary>The last draw brought a kind that the player hadn't met, or a level above all that he has had.</summary>
    public bool HasDrawnNews { get; private set; }

    public int MaxGoldCostCount => TableSet.Current.All<CArmyDrawCost>().Count;

    public int GetCurrDrawCost(int cfgID) => TableSet.Current.Get<CArmyDrawMode>(cfgID).Cost * TableSet.Current.DrawPrice(GoldNumCha);

    /// <summary>The next draw is free, and offers a choice.</summary>
    public bool IsLuckyTime() => LuckRewards is not [] || LuckyValue >= TableSet.Current.FullLuck;

    /// <summary>Draws a soldier. Ignored while the answer to the last draw is awaited.</summary>
    public void RandomSoliderReq(int poolType)
    {
        if (MessageMgr.Owes(typeof(RandomSoliderAck))) return;

        if (!IsLuckyTime() && CurrencyGameData.I.ResGold < GetCurrDrawCost(poolType))
        {
            FloatTips.FloatKey("ERRCODE_assetcountcoin");
            return;
        }

        MessageMgr.Send(new RandomSoliderReq { id = poolType });
    }

    void ListenToDraws()
    {
        MessageMgr.RegisterMsg<RandomSoliderAck>(this, OnDrawn);
        MessageMgr.RegisterMsg<RandomSoliderGetLuckAck>(this, OnLuckTaken);
        MessageMgr.RegisterMsg<SoldierDrawsNtf>(this, OnDrawsTold);
    }

    void OnDrawn(RandomSoliderAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        int luckBefore = LuckyValue;
        LuckyValue = answer.LuckVal;
        if (answer.soldiers is [var drawn])
        {
            GoldNumCha += TableSet.Current.Get<CArmyDrawMode>(answer.id).Cost;
            HasDrawnNews = IsNews(TableSet.Current.Get<CArmy>(drawn.ID));
            UpdateSoliderOwner(drawn.ID, isOwn: true);
        }
        else
        {
            LuckRewards = answer.soldiers;
        }

        EventMgr.FireEvent(TEventType.RandomSoliderAck, answer, luckBefore);

        // The level screen shows the card. A player who has left it meanwhile is shown the soldier where he is.
        if (answer.soldiers is [_] && !WndMgr.IsUIShow<UILevel>()) UIGetRewardList.Show(answer.soldiers);
    }

    void OnDrawsTold(SoldierDrawsNtf notice)
    {
        GoldNumCha = notice.times;
        LuckyValue = notice.luck;
        LuckRewards = notice.offer;
        EventMgr.FireEvent(TEventType.SoldierDrawsTold);
    }

    void OnLuckTaken(RandomSoliderGetLuckAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        LuckRewards = [];
        UpdateSoliderOwner(answer.soldier.ID, isOwn: true);
        EventMgr.FireEvent(TEventType.RandomSoliderGetLuckAck, answer);
    }
}
