using Occupation = UI.BuildingOccupyStateEnum;

namespace cspb;

/// <summary>
/// The state of buildings in the alliance war and the throne war, from the player's point of view. Times are in milliseconds.
/// </summary>
public static class WarBuildingExtensions
{
    static long MyAllianceId => LPlayer.I.UnionID;

    extension(IContestedBuilding building)
    {
        public long SurplusOccupyTime => TimeUntil(building.occupyEndTs);

        /// <summary>Whether the player's alliance holds the building.</summary>
        public bool IsSlefAllianceOccupy => building.owner is { ID: > 0 } holder && holder.ID == MyAllianceId;

        public bool IsOtherAllianceOccupy => building.owner is { ID: > 0 } holder && holder.ID != MyAllianceId;

        /// <summary>Whether the player's alliance is capturing the building.</summary>
        public bool IsSelfAllianceOccupying => building.SurplusOccupyTime > 0 && building.currOccupy?.unionID == MyAllianceId;

        /// <summary>Whether the player's alliance holds or is capturing the building, regardless of who is currently inside.</summary>
        public bool IsHeldOrTakenByUs => building.IsSlefAllianceOccupy || building.IsSelfAllianceOccupying;

        public bool IsOtherAllianceOccupying =>
            building.SurplusOccupyTime > 0 && building.currOccupy is { } taker && taker.unionID != MyAllianceId;

        /// <summary>
        /// Whether a line-up sent by the player would defend the building. While an alliance is capturing a building, that alliance defends
        /// it, not the holder.
        /// </summary>
        public bool IsDefendedByUs =>
            building.IsSelfAllianceOccupying || building.IsSlefAllianceOccupy && !building.IsOtherAllianceOccupying;
    }

    extension(CentralCityInfo city)
    {
        /// <summary>The gold per millisecond that the player's gathering bonus adds.</summary>
        public float TechProduce =>
            (float)PlayerGameData.I.PropData.GetPropValue(GameConfig.GatherGoldBuffSpeedUpId, isReal: true) * city.BaseProduce;

        /// <summary>Remaining time of its protection, in milliseconds.</summary>
        public long SurplusProjectTime => TimeUntil(city.protectEndTs);

        public long SurplusOpenTime => TimeUntil(city.leftOpenTime);

        public Occupation BuilingOccupyState => city.status switch
        {
            CentralCityStatusNpc => Occupation.Npc,
            CentralCityStatusOccupied => city.SurplusProjectTime > 0 ? Occupation.Peace : OccupationWhenHeld(city),
            CentralCityStatusContesting => OccupationWhenContested(city),
            _ => Occupation.None,
        };

        /// <summary>Whether the building is held by its guards, and no alliance is capturing it.</summary>
        public bool IsGuarded => city.BuilingOccupyState == Occupation.Npc;

        /// <summary>Whether the building is held by an alliance and currently protected.</summary>
        public bool IsAtPeace => city.BuilingOccupyState == Occupation.Peace;

        /// <summary>The type of march with which the player sends line-ups to the building.</summary>
        public MarchAct BuildingMarchAct => city switch
        {
            { IsOtherAllianceOccupying: true } => MarchActAttack,
            { IsHeldOrTakenByUs: true } => MarchActGather,
            { IsOtherAllianceOccupy: true } => MarchActAttack,
            _ => MarchActOccupy,
        };

        /// <summary>Gold that the troop has gathered since its <c>gatherTime</c>, at a given amount per millisecond.</summary>
        public long GetTroopGatherCount(CCityTroop troop, float produce) =>
            (long)(Math.Max(0, Math.Min(GameTime.Time, troop.endTime) - troop.gatherTime) * produce);

        /// <summary>The building's stored gold, plus what the troops inside have gathered since their <c>gatherTime</c>.</summary>
        public long GetAllTroopGatherCount()
        {
            var gathering = city.troops.Where(troop => troop.endTime > troop.gatherTime);
            return city.storedGold + gathering.Sum(troop => city.GetTroopGatherCount(troop, RateOf(troop)));

            // A troop reaches its maximum load at its end time.
            static float RateOf(CCityTroop troop) => (float)(troop.load - troop.asset) / (troop.endTime - troop.gatherTime);
        }
    }

    extension(ThroneCityInfo throne)
    {
        public bool IsThroneWarKing => throne.IsHaveKing && throne.king.ID == LPlayer.I.PlayerID;
        public long SurplusActStatusTime => TimeUntil(throne.actEndTs);
        public long NexActOpenTime => TimeUntil(throne.nextTs);

        public Occupation BuildingOccupyState => throne.status switch
        {
            _ when throne.actStatus != ThroneActStatusBattle => Occupation.Peace,
            ThroneStatusOccupied => OccupationWhenHeld(throne),
            ThroneStatusContesting => OccupationWhenContested(throne),
            _ => Occupation.None,
        };

        /// <summary>The type of march with which the player sends line-ups to the throne.</summary>
        public MarchAct BuildingMarchAct =>
            throne.IsOtherAllianceOccupying || throne.IsOtherAllianceOccupy && !throne.IsSelfAllianceOccupying
                ? MarchActAttack
                : MarchActOccupy;
    }

    extension(ClientAltarInfo altar)
    {
        public bool IsPlayerUnionOwned => MyAllianceId > 0 && altar.union?.unionID == MyAllianceId;

        /// <summary>Text about the benefits of holding the altar; empty if the tables don't contain any.</summary>
        public string AltarEffect => altar.BuildingCfg switch
        {
            { Id: ClientAltarInfo.MarchAltar or ClientAltarInfo.StaminaAltar or ClientAltarInfo.GatherAltar, Property: [var id, ..] } =>
                Bonus(id),
            { Id: ClientAltarInfo.GoldAltar, Yield: [var gold, ..] } row => Yield(row.Tips, gold.Val, "F0"),
            { Id: ClientAltarInfo.StoneAltar, Yield: [var stone, ..] } row => Yield(row.Tips, stone.Val, "F1"),
            _ => "",
        };
    }

    static long TimeUntil(long time) => Math.Max(0, time - GameTime.Time);

    static Occupation OccupationWhenHeld(IContestedBuilding building) =>
        building.IsSlefAllianceOccupy ? Occupation.SelfOccupy : Occupation.OtherOccupy;

    static Occupation OccupationWhenContested(IContestedBuilding building) =>
        building is { SurplusOccupyTime: > 0, owner.ID: > 0 } ? OccupationWhenHeld(building) : Occupation.Battle;

    static string Yield(string textKey, float perMillisecond, string format)
    {
        float hourly = perMillisecond * 1000 * 3600;
        return LocalizationMgr.Format(textKey, UIHelper.PerHour(hourly.ToString(format)));
    }

    static string Bonus(int propertyId)
    {
        if (CH<CUnionWarBuildingProperty>.I(propertyId) is not { } bonus) return "";
        if (CH<CBuffProperty>.I(bonus.BuffPropertyId) is not { } buff) return "";

        float share = PlayerBuffHelper.GetRealPropValue(buff, bonus.Value);
        return LocalizationMgr.Format(buff.Name, $"{share * 100:F0}%");
    }
}
