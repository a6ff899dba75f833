using Config;
using G4;
using Game.Sprite.Fight;
using Logic;

namespace cspb;

/// <summary>What map entities and their parts are to this player at this moment.</summary>
public static class EntityMembers
{
    static LPlayer Me => LPlayer.I;

    static EntityInfo? Known(long id) => LMapEntityManager.I.GetEntityInfo(id);

    extension(EntityInfo entity)
    {
        public Vector3 CurrentPosition => entity.GetCurrentPosition();
        public long MoveStartTime => entity.IsMoving ? entity.GetPathStartTime() : GameTime.Time;
        public long MoveEndTime => entity.MoveStartTime + entity.MoveDuration;

        public bool IsPlayerSelfOwned => entity.owner?.ID == Me.PlayerID;

        /// <summary>It belongs to the player's alliance itself, not to a member.</summary>
        public bool IsPlayerUnionOwned => Me.UnionID > 0 && entity.owner?.ID == Me.UnionID;

        public bool IsPlayerHordeOwned => entity.owner?.horde == Me.Horde;
        public bool IsAlly => Me.UnionID != 0 && entity.owner?.unionID == Me.UnionID;
        public bool ShouldShowCollision => !entity.IsPlayerSelfOwned;

        public Vector3 GetCurrentPosition() => entity.PositionAt(GameTime.Time);

        /// <summary>It fights something of the player's.</summary>
        public bool IsEnemy() => Known(entity.TargetId())?.IsPlayerSelfOwned == true;

        public string GetOwnerName() => entity.OwnerType switch
        {
            OwnerType.OwnerTypePlayerOwner => entity.owner.name,
            OwnerType.OwnerTypeNpcOwner => TextOf(NpcClass(entity.owner)?.LcName),
            _ => "",
        };

        public int GetOwnerAvatarDisplayKey() => entity.OwnerType switch
        {
            OwnerType.OwnerTypePlayerOwner when entity.owner.icon is { } icon => CH<CPlayerAvatar>.I(icon.cfgID)?.DisplayKey,
            OwnerType.OwnerTypeNpcOwner => NpcClass(entity.owner)?.DisplayKey,
            _ => null,
        } ?? ConfigID.DEFAULT_HEADDK;

        public string GetOwnerHordeName() => TextOf(CH<CHorde>.I(entity.owner?.horde ?? 0)?.LcName);
    }

    extension(MapCityInfo city)
    {
        public bool ShieldOpen => city.onShield > GameTime.Time;
    }

    extension(NpcGatherInfo tile)
    {
        /// <summary>A troop that is out of sight counts as none.</summary>
        public OccupyState OccupyState => (tile.troopID == 0 ? null : Known(tile.troopID)) switch
        {
            null => OccupyState.None,
            { IsPlayerSelfOwned: true } => OccupyState.Self,
            { IsAlly: true } => OccupyState.Ally,
            _ => OccupyState.Enemy,
        };
    }

    extension(NpcTroopInfo troop)
    {
        public int Level => troop.LevelFor(FightManager.I.TrainLevel);
        public bool IsAlive => GameTime.Time < troop.deadline;
    }

    extension(TroopInfo troop)
    {
        public bool IsPlunderRelay => troop.gather != null && Known(troop.gather.gatherID)?.type == MapUnitType.MapUnitRelay;
    }

    extension(RewardBox box)
    {
        /// <summary>In milliseconds; negative once it has closed.</summary>
        public long RemainTime => box.endTime - GameTime.Time;

        public bool IsOpening => box.RemainTime > 0;
    }

    extension(SoldierHelper)
    {
        /// <summary>What the troop animation builds one soldier from; null when a row is missing.</summary>
        public static G4SoldierInfo? GenerateDisplaySoldierInfo(int soldierId, int index)
        {
            const int Evolving = 3;
            if (CH<CSoldier>.I(soldierId) is not { } soldier || SoldierHelper.GetCR8Soldier(soldierId) is not { } look) return null;

            int? model = look.Type == Evolving ? LEvolution.I.GetEvolutionData(look.SoldierType)?.ConfigData?.TroopKey : look.TroopKey;
            return model == null ? null : Describe(soldier, model.Value, index);
        }

        /// <summary>The same for a hero who walks with the troop.</summary>
        public static G4SoldierInfo? GenerateDisplayHeroInfo(int soldierId, int index) =>
            CH<CSoldier>.I(soldierId) is { Category: > 0 } soldier && CH<CR8Hero>.I(soldierId) is { } hero
                ? Describe(soldier, hero.TroopKey, index)
                : null;
    }

    static G4SoldierInfo? Describe(CSoldier soldier, int modelId, int index)
    {
        if (CH<CR8Model>.I(modelId) is not { } model)
        {
            D.Error("CR8Model is null! id={0}", modelId);
            return null;
        }

        return new G4SoldierInfo
        {
            id = soldier.Id,
            soldierType = soldier.Category,
            path = model.Str,
            index = index,
            normal_atk_skill_act = soldier.GetAttackActNames(),
            dead_skill_act = soldier.GetDeadActNames(),
            troop_atk_skill_act = soldier.GetTroopAttackActNames(),
            troop_under_atk_act = soldier.GetTroopUnderAttackActNames(),
            max_atk_count = soldier.MaxAtkCount,
            atkDelay = soldier.AtkDelay,
            atkCD = soldier.AtkCd,
        };
    }

    static CR8NpcTroopClass? NpcClass(OwnerInfo owner) => owner.icon == null ? null : CH<CR8NpcTroopClass>.I(owner.icon.cfgID);

    static string TextOf(CTypTxt_ss? name) => string.IsNullOrEmpty(name?.Txt) ? "" : LocalizationMgr.Get(name.Txt);
}
