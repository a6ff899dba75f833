using Game.Sprite.Fight;

namespace cspb;

/// <summary>Properties of map entities that need the client's data, such as the player or the current time.</summary>
public static class EntityExtensions
{
    static LPlayer Me => LPlayer.I;

    static EntityInfo? FindEntity(long id) => LMapEntityManager.I.GetEntityInfo(id);

    extension(EntityInfo entity)
    {
        public Vector3 CurrentPosition => entity.GetCurrentPosition();
        public long MoveStartTime => entity.IsMoving ? entity.GetPathStartTime() : GameTime.Time;
        public long MoveEndTime => entity.MoveStartTime + entity.MoveDuration;

        public bool IsPlayerSelfOwned => entity.owner?.ID == Me.PlayerID;

        /// <summary>Whether the entity belongs to the player's alliance itself, not to a member.</summary>
        public bool IsPlayerUnionOwned => Me.UnionID > 0 && entity.owner?.ID == Me.UnionID;

        public bool IsPlayerHordeOwned => entity.owner?.horde == Me.Horde;
        public bool IsAlly => Me.UnionID != 0 && entity.owner?.unionID == Me.UnionID;
        public bool ShouldShowCollision => !entity.IsPlayerSelfOwned;

        public Vector3 GetCurrentPosition() => entity.PositionAt(GameTime.Time);

        /// <summary>Whether the entity is fighting something that belongs to the player.</summary>
        public bool IsEnemy() => FindEntity(entity.TargetId())?.IsPlayerSelfOwned == true;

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
        /// <summary>
        /// The owner of the troop that is gathering here, relative to the player. A troop without a record counts as none.
        /// </summary>
        public OccupyState OccupyState
        {
            get
            {
                var troop = tile.troopID == 0 ? null : FindEntity(tile.troopID);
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

        /// <summary>The highest level of this kind that the player can attack: one above the highest that counts as defeated.</summary>
        public int MaxAttackableLevel => Math.Max(0, Me.GetKillOrderData(troop.npcTroopID)) + 1;

        public bool IsAlive => GameTime.Time < troop.deadline;

        /// <summary>The row with the troop's power and rewards. Levels beyond the table use its last row.</summary>
        public CNpcTroopPower? PowerRow => Cfg.C.CNpcTroopPower.GetNpcTroopPower(troop.npcTroopID, Math.Max(1, troop.Level));
    }

    extension(TroopInfo troop)
    {
        public bool IsPlunderRelay => troop.gather != null && FindEntity(troop.gather.gatherID)?.type == MapUnitRelay;
    }

    extension(RewardBox box)
    {
        /// <summary>In milliseconds; negative once it has closed.</summary>
        public long RemainTime => box.endTime - GameTime.Time;

        public bool IsOpening => box.RemainTime > 0;
    }

    static CR8NpcTroopClass? NpcClass(OwnerInfo owner) => owner.icon == null ? null : CH<CR8NpcTroopClass>.I(owner.icon.cfgID);
}
