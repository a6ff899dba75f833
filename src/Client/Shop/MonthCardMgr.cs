namespace Logic;

[Later("Shop")]
public sealed class MonthCardMgr : SessionIns<MonthCardMgr>
{
    public bool GetHavaCard(MonthCardEnum kind) => false;
    public void OpenMonthCardPop(MonthCardEnum kind) => FloatTips.FloatNotOpenYet();
}
