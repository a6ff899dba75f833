using Dizi.Game.Data;

namespace Dizi.UI;

/// <summary>
/// Stores where all soldiers are, and then shows the result of merging them: which ones have merged, come from the camp, or returned to it.
/// </summary>
sealed class MergeAnimation
{
    const float RunSeconds = .3f;

    readonly long[] before = [.. Cells.Select(cell => cell.id)];
    readonly Dictionary<int, int> camp = new(FormationGameData.I.FormationBag);

    static TBaseArmyFormation[] Cells => FormationGameData.I.GetFormation();

    public void Play()
    {
        var changed = Cells.Where(cell => cell.id != before[cell.posId]).ToList();
        var merged = FindMerged(changed);
        foreach (var cell in changed)
        {
            long previousId = before[cell.posId];
            bool wasSoldier = previousId is > 0 and <= ArmyConfig.MaxArmyId;
            if (!wasSoldier) continue;

            var goal = merged.Find(other => KindOf(other.armyId) == KindOf(previousId));
            Run((int)previousId, cell, goal);
        }

        foreach (var cell in merged) TerrainMgr.I.ShowMergeAnim(cell.posId, cell.armyId - 1, cell.armyId);
        foreach (var cell in changed.Except(merged).Where(cell => cell.id > 0))
            BoardFeedback.Land(cell.posId);
    }

    static long KindOf(long armyId) => armyId / CArmy.IdsPerKind;

    /// <summary>
    /// Returns the soldiers that are the result of a merge, and not only in a new position, from the camp or from another cell.
    /// </summary>
    List<TBaseArmyFormation> FindMerged(List<TBaseArmyFormation> changed)
    {
        List<TBaseArmyFormation> merged = [];
        foreach (var cell in changed.Where(cell => cell is { IsHero: false, level: > 1 }))
        {
            // Each matching soldier that was in the camp accounts for one on the board.
            bool wasInCamp = camp.GetValueOrDefault(cell.armyId) > 0;
            if (wasInCamp)
                camp[cell.armyId]--;
            else if (!HasMoved(cell.armyId))
                merged.Add(cell);
        }

        return merged;
    }

    bool HasMoved(int armyId)
    {
        bool stoodOnBoard = before.Contains(armyId);
        bool hasStayed = Array.Exists(Cells, cell => cell.id == armyId && before[cell.posId] == armyId);
        return stoodOnBoard && !hasStayed;
    }

    /// <param name="goal">The soldier to merge with. If null, the soldier runs to the back of the board.</param>
    static void Run(int armyId, TBaseArmyFormation from, TBaseArmyFormation? goal)
    {
        if (from == goal) return;

        var runner = new TBaseArmyFormation(armyId, TBaseArmyFormation.NoPosition, isDeploy: false);
        runner.CreatTemporaryActor();
        var place = runner.formationSceneObject!.Transform;
        place.Position = from.formationSceneObject!.Transform.Position;

        var middleOfLastRow = Cells[^(ArmyConfig.PlayerArmyColCellNum / 2 + 1)].CenterPosition;
        var end = goal?.formationSceneObject!.Transform.Position ?? middleOfLastRow;
        Tween.Move(place, end, RunSeconds).OnEnd(runner.Dispose);
    }
}
