using Game.Sprite.Fight;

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

        /// <summary>The highest level of its kind that the player may attack: one more than he has beaten.</summary>
        public int AllowedLevel => Math.Max(0, Me.GetKillOrderData(troop.npcTroopID)) + 1;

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

    static CR8NpcTroopClass? NpcClass(OwnerInfo owner) => owner.icon == null ? null : CH<CR8NpcTroopClass>.I(owner.icon.cfgID);
}
