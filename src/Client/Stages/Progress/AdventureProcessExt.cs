namespace Logic;

/// <summary>Records what happens in a stage or a level of the merge field, for the report to the server.</summary>
public static class AdventureProcessExt
{
    extension(AdventureProcess process)
    {
        /// <summary>Starts the record of another stage. The numbers of merges by kind of soldier are kept.</summary>
        public void Reset()
        {
            process.pass = false;
            process.curStage = 0;
            process.nextStage = 0;
            process.composeSoldier = 0;

            process.killNum.Clear();
            process.killBonus = 0;

            process.buySoldiers.Clear();
            process.buySoldierCost = 0;

            process.sellSoldiers.Clear();
            process.sellSoldierRet = 0;
        }

        /// <summary>Returns the gold earned minus the gold spent on this level of the merge field.</summary>
        public long GetDeltaCoin() => process.sellSoldierRet + process.killBonus - process.buySoldierCost;

        public void OnPass(bool pass, int curStage, int nextStage)
        {
            process.pass = pass;
            process.curStage = curStage;
            process.nextStage = nextStage;
            process.isSkipStage = AdEventGameData.I.IsJumpLevel;
        }

        public void OnKill(int id, int num, long bonus)
        {
            Count(process.killNum, id, num);
            process.killBonus += bonus;
            CurrencyGameData.I.FlyingCoin += bonus;
        }

        public void OnBuySoldier(int id, int level, long price)
        {
            Count(process.buySoldiers, id, 1);
            process.buySoldierCost += price;
        }

        public void OnSellSoldier(int id, int level, long price)
        {
            process.sellSoldiers.Add(new R8Soldier { id = id, level = level });
            process.sellSoldierRet += price;
        }

        public void OnComposeSoldier(int count) => process.composeSoldier += count;

        public void OnComposeSoldierMap(int soliderType, int count) => Count(process.composeSoldierMap, soliderType, count);
    }

    static void Count(IDictionary<int, int> counts, int key, int more) =>
        counts[key] = (counts.TryGetValue(key, out int count) ? count : 0) + more;
}
