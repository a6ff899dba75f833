using G4;
using Game.Sprite.Fight;

namespace cspb;

/// <summary>What map entities and their parts are to this player at this moment.</summary>
public static class EntityMembers
{
    static readonly Dictionary<int, string> soldierPictures = new() { [1] = "archer", [2] = "fire", [3] = "surgeon", [4] = "shield" };

    static LPlayer Me => LPlayer.I;

    static EntityInfo? Known(long id) => LMapEntityManager.I.GetEntityInfo(id);

    extension(EntityInfo entity)
    {
        public Vector3 CurrentPosition => entity.GetCurrentPosition();
        public long MoveStartTime => entity.IsMoving ? entity.GetPathStartTime() : GameTime.Time;
        public long MoveEndTime => entity.MoveStartTime + entity.MoveDuration;

        public bool IsPlayerSelfOwned => entity.owner?.ID == Me.PlayerID;

        /// <summary>Whether it belongs to the player's alliance itself, not to a member.</summary>
        public bool IsPlayerUnionOwned => Me.UnionID > 0 && entity.owner?.ID == Me.UnionID;

        public bool IsPlayerHordeOwned => entity.owner?.horde == Me.Horde;
        public bool IsAlly => Me.UnionID != 0 && entity.owner?.unionID == Me.UnionID;
        public bool ShouldShowCollision => !entity.IsPlayerSelfOwned;

        public Vector3 GetCurrentPosition() => entity.PositionAt(GameTime.Time);

        /// <summary>Whether it fights something of the player's.</summary>
        public bool IsEnemy() => Known(entity.TargetId())?.IsPlayerSelfOwned == true;

        public string GetOwnerName() => entity.OwnerType switch
        {
            OwnerTypePlayerOwner => entity.owner.name,
            OwnerTypeNpcOwner => NpcClass(entity.owner)?.Name ?? "",
            _ => "",
        };

        public int GetOwnerAvatarDisplayKey() => entity.OwnerType switch
        {
            OwnerTypePlayerOwner when entity.owner.icon is { } icon => CH<CPlayerAvatar>.I(icon.cfgID)?.DisplayKey,
            OwnerTypeNpcOwner => NpcClass(entity.owner)?.DisplayKey,
            _ => null,
        } ?? ConfigID.DEFAULT_HEADDK;

        public string GetOwnerHordeName() => CH<CHorde>.I(entity.owner?.horde ?? 0)?.Name ?? "";
    }

    extension(MapCityInfo city)
    {
        public bool ShieldOpen => city.onShield > GameTime.Time;
    }

    extension(NpcGatherInfo tile)
    {
        /// <summary>A troop that is out of sight counts as none.</summary>
        public OccupyState OccupyState
        {
            get
            {
                var troop = tile.troopID == 0 ? null : Known(tile.troopID);
                return troop switch
                {
                    null => OccupyState.None,
                    { IsPlayerSelfOwned: true } => OccupyState.Self,
                    { IsAlly: true } => OccupyState.Ally,
                    _ => OccupyState.Enemy,
                };
            }
        }
    }

    extension(NpcTroopInfo troop)
    {
        public int Level => troop.LevelFor(FightManager.I.TrainLevel);
        public bool IsAlive => GameTime.Time < troop.deadline;

        /// <summary>The row with its strength and its prizes. A level beyond the table has that of the highest.</summary>
        public CNpcTroopPower? PowerRow => Cfg.C.CNpcTroopPower.GetNpcTroopPower(troop.npcTroopID, Math.Max(1, troop.Level));
    }

    extension(TroopInfo troop)
    {
        public bool IsPlunderRelay => troop.gather != null && Known(troop.gather.gatherID)?.type == MapUnitRelay;
    }

    extension(RewardBox box)
    {
        /// <summary>In milliseconds; negative once it has closed.</summary>
        public long RemainTime => box.endTime - GameTime.Time;

        public bool IsOpening => box.RemainTime > 0;
    }

    extension(SoldierHelper)
    {
        /// <summary>
        /// A soldier of a troop on the map. How it looks tells its kind, and how far the player has evolved that. Of other people's
        /// soldiers it tells roughly the level.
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
                    ?? UsualPictures(kind, level, evolution?.SoldierPhaseIcon),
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

        /// <summary>The dragon that flies along; null below level 1, and for a row without a model.</summary>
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

        /// <summary>Somebody large who fights alone.</summary>
        public static G4SoldierInfo GiantInfo(string pictures) => new()
        {
            path = pictures, normal_atk_skill_act = ["giant_blow"], troop_under_atk_act = ["hit"],
        };
    }

    /// <summary>The pictures of soldiers whose rows name none. Each kind has three looks.</summary>
    /// <param name="phase">How far the kind is evolved; null for others' soldiers, whose level tells the look.</param>
    static string UsualPictures(int kind, int level, int? phase)
    {
        const int levelsPerLook = 5;
        const int looks = 3;
        int look = phase ?? (level + levelsPerLook - 1) / levelsPerLook;
        return $"{soldierPictures.GetValueOrDefault(kind, "archer")}{Math.Clamp(look, 1, looks)}";
    }

    /// <summary>The name of the pictures that a row names for troops on the map; null when it names none.</summary>
    static string? PicturesOf(int? model) => CH<CR8Model>.I(model ?? 0)?.Str.Split('/')[^1];

    static float ScaleOf(float? scale) => scale > 0 ? scale.Value : 1;

    static CR8NpcTroopClass? NpcClass(OwnerInfo owner) => owner.icon == null ? null : CH<CR8NpcTroopClass>.I(owner.icon.cfgID);
}
