using Cfg;
using Cfg.G;
using cspb;
using LocalServer;
using HeroGameData = Game.Data.HeroGameData;

namespace Testing;

sealed partial class ScriptedPlayer
{
    /// <summary>Whether the player ignores the tavern, stars, equipment and the smithy.</summary>
    public bool IgnoresGrowth { get; init; }

    /// <summary>Uses all tickets and free draws.</summary>
    void DrawHeroes()
    {
        const int normal = 2, advanced = 3, free = 1, ticket = 2;
        if (IgnoresGrowth || !UI.Utils.MenuOepnUtils.CheckFuncOpenState("City_Tavern")) return;

        foreach (var (pool, item) in new[] { (normal, CfgConst.NormalTicketId), (advanced, CfgConst.AdvancedTicketId) })
        {
            Send(new HeroLotteryReq { lotteryId = pool, Times = 1, costType = free });
            for (long left = Me.Assets[AssetType.Item, item]; left > 0; left--)
                Send(new HeroLotteryReq { lotteryId = pool, Times = 1, costType = ticket });
        }
    }

    void LevelHeroes()
    {
        while (Team().MinBy(hero => hero.level) is { } hero && Tables.Find<CR8HeroLv>(hero.level)?.UpGradeCost is [{ Val: > 0 }, ..] costs
            && costs.TrueForAll(cost => cost.Val <= Me.Assets[cost.Typ, cost.Id]))
        {
            int before = hero.level;
            Send(new HeroLvlUpReq { heroID = hero.heroId });
            if (hero.level == before) return;
        }
    }

    void GrowHeroes()
    {
        if (IgnoresGrowth) return;

        RaiseStars();
        Forge();
        foreach (var hero in Team()) Send(new HeroEquipWearQuicklyReq { ID = hero.heroId, isWear = true });
    }

    /// <summary>Upgrades the team first, at the cost of the other heroes, and then the others among themselves.</summary>
    void RaiseStars()
    {
        var heroes = HeroGameData.I;
        while (true)
        {
            var team = Team().Select(hero => hero.heroId).ToHashSet();
            var step = heroes.GetAwakeRoleArr().Where(each => each is { canawake: true, canselect: true })
                .OrderByDescending(each => team.Contains(each.mainHid))
                .Select(each => (each.mainHid, Materials: PickMaterials(each, team)))
                .FirstOrDefault(each => each.Materials.Count > 0);
            if (step.mainHid == 0) return;

            int count = Me.Heroes.All.Count();
            Send(new HeroStepsUpgradeReq { heroID = step.mainHid, consumeID = step.Materials });
            if (Me.Heroes.All.Count() == count) return;
        }
    }

    static List<long> PickMaterials(Game.Data.HeroGameData.awakeData step, HashSet<long> kept)
    {
        List<long> picks = [];
        foreach (var candidates in new[] { step.cost1, step.cost2, step.cost3 }.Take(step.checkNum))
        {
            long pick = candidates.Find(id => !kept.Contains(id) && !picks.Contains(id));
            if (pick == 0) return [];

            picks.Add(pick);
        }

        return picks;
    }

    /// <summary>Combines unused equipment into better pieces.</summary>
    void Forge()
    {
        foreach (var recipe in Tables.All<CR8HeroEquipUpgrade>())
        {
            var cost = recipe.Cost[0];
            int times = (int)(Me.Assets[cost.Typ, cost.Id] / cost.Val);
            bool isOpen = recipe.OpenValue <= (recipe.OpenType == "level" ? Me.Techs.CastleLevel : Me.Progress.Stage);
            if (times > 0 && isOpen) Send(new HeroEquipComposeReq { ID = recipe.Id, count = times });
        }
    }

    /// <summary>Returns the strongest heroes that can be on the board together.</summary>
    List<cspb.HeroData> Team() =>
    [
        .. Me.Heroes.All.Where(hero => Tables.Get<CR8Hero>(hero.cfgId).SoldiersSymbiosis == 0)
            .OrderByDescending(hero => hero.power).DistinctBy(hero => Tables.Get<CR8Hero>(hero.cfgId).ArmyId)
            .Take(UI.Utils.MenuOepnUtils.GetFormationUnlockHeroCount()),
    ];
}
