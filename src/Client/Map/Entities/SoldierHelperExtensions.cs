using G4;

namespace cspb;

/// <summary>Returns the figures that represent a troop on the map.</summary>
public static class SoldierHelperExtensions
{
    static readonly Dictionary<int, string> soldierPictures = new() { [1] = "archer", [2] = "fire", [3] = "surgeon", [4] = "shield" };

    extension(SoldierHelper)
    {
        /// <summary>
        /// Returns a soldier of a troop on the map. The appearance shows the soldier's kind. For the player's own soldiers, it also shows
        /// how far that kind has evolved, and for others roughly their level.
        /// </summary>
        public static G4SoldierInfo GenerateDisplaySoldierInfo(int soldierId, int index, bool isOwn)
        {
            int kind = soldierId / CR8Soldier.IdsPerKind;
            int level = soldierId % CR8Soldier.IdsPerKind;
            var evolution = isOwn ? LEvolution.I.GetEvolutionData(kind).ConfigData : null;
            var row = CH<CSoldier>.I(soldierId);
            var shown = CH<CR8Soldier>.I(soldierId);
            return new G4SoldierInfo
            {
                index = index,
                id = soldierId,
                soldierType = row?.Category ?? 0,
                max_atk_count = row?.MaxAtkCount ?? 0,
                path = PicturesOf(evolution?.TroopKey) ?? PicturesOf(shown?.TroopKey)
                    ?? DefaultPictures(kind, level, evolution?.SoldierPhaseIcon),
                scale = ScaleOf(shown?.TroopScale),
                atkDelay = row?.AtkDelay ?? 0,
                normal_atk_skill_act = row?.GetAttackActNames() ?? [],
                dead_skill_act = row?.GetDeadActNames() ?? [],
                troop_atk_skill_act = row?.GetTroopAttackActNames() ?? [],
                troop_under_atk_act = row?.GetTroopUnderAttackActNames() ?? [],
            };
        }

        /// <summary>The hero who leads a troop on the map; null when there is none.</summary>
        public static G4SoldierInfo? GenerateDisplayHeroInfo(int heroId, int index)
        {
            if (CH<CR8Hero>.I(heroId) is not { } hero) return null;

            return new G4SoldierInfo
            {
                index = index,
                path = PicturesOf(hero.TroopKey) ?? hero.BattleIcon.Split('/')[^1],
                scale = ScaleOf(hero.TroopScale),
                normal_atk_skill_act = ["hero_blow"],
                troop_under_atk_act = ["hit"],
            };
        }

        /// <summary>Returns the dragon that accompanies a troop; null if the level is below 1 or the row has no model.</summary>
        public static G4SoldierInfo? GenerateDisplayDragonInfo(int level)
        {
            if (level <= 0) return null;

            var row = DragonDataInfo.GrownRow(level);
            if (!int.TryParse(row.TroopModelID, out int model) || PicturesOf(model) is not { } pictures) return null;

            return new G4SoldierInfo
            {
                path = pictures,
                atkDelay = row.AtkDelay,
                normal_atk_skill_act = row.GetAttackActNames(),
                dead_skill_act = row.GetDeadActNames(),
                troop_atk_skill_act = row.GetTroopAttackActNames(),
                troop_under_atk_act = row.GetTroopUnderAttackActNames(),
            };
        }

        /// <summary>Returns a giant who fights alone.</summary>
        public static G4SoldierInfo GiantInfo(string pictures) => new()
        {
            path = pictures, normal_atk_skill_act = ["giant_blow"], troop_under_atk_act = ["hit"],
        };
    }

    /// <summary>Returns the default pictures, for soldiers whose table rows don't have any. There are three looks per kind.</summary>
    /// <param name="phase">How far the kind has evolved. Null for the soldiers of others, whose look depends on their level.</param>
    static string DefaultPictures(int kind, int level, int? phase)
    {
        const int levelsPerLook = 5;
        const int looks = 3;
        int look = phase ?? (level + levelsPerLook - 1) / levelsPerLook;
        return $"{soldierPictures.GetValueOrDefault(kind, "archer")}{Math.Clamp(look, 1, looks)}";
    }

    /// <summary>Returns the name of the pictures for troops on the map; null if there is none.</summary>
    static string? PicturesOf(int? model) => CH<CR8Model>.I(model ?? 0)?.Str.Split('/')[^1];

    static float ScaleOf(float? scale) => scale > 0 ? scale.Value : 1;
}
