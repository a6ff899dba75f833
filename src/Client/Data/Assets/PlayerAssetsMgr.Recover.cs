namespace Logic;

// Assets that regenerate. Between two notices, the GetShow… methods calculate the current amounts.
public sealed partial class PlayerAssetsMgr
{
    const int HelpEnergyId = 11171004;
    const int TechDonationId = 11171005;
    const long DefaultMaxHelpEnergy = 1000;

    /// <summary>The last amount calculated for action points, donations or <see cref="GetShowItem"/>.</summary>
    public long CurAction { get; set; }

    public long CurHelpEnergy { get; set; }

    /// <summary>Milliseconds until the amount is full, from the time when it was last calculated.</summary>
    public long RestoreActionTotalTime { get; set; }

    /// <inheritdoc cref="RestoreActionTotalTime"/>
    public long RestoreTechActionTotalTime { get; set; }

    /// <inheritdoc cref="RestoreActionTotalTime"/>
    public long RestoreHelpEnergyTotalTime { get; set; }

    public Asset? GetRestoreByTypeID(string typ, int id) => typ == AssetType.Recover ? Find(typ, id) : null;
    public Asset? GetRestore(int id) => Find(AssetType.Recover, id);
    public Asset? GetStaminaRestore() => GetRestore(ConfigID.Stamina_Player);
    public Asset? GetActionRestore() => GetRestore(ConfigID.Player_Action);
    public Asset? GetEnergyRestore() => GetRestore(ConfigID.Player_Energy);
    public Asset? GetHelpEnergyRestore() => GetRestore(HelpEnergyId);
    public Asset? GetAllianceTechDonate() => GetRestore(TechDonationId);

    /// <summary>The amount last sent by the server, and the limit for the player's level.</summary>
    public Asset? GetAction(int id, out long action, out long maxAction)
    {
        var asset = GetRestore(id);
        action = asset?.val ?? 0;
        maxAction = asset == null ? 0 : LPlayer.I.GetConfig()?.Vitality ?? 0;
        return asset;
    }

    /// <inheritdoc cref="GetAction"/>
    public void GetStamina(out long stamina, out long maxStamina)
    {
        stamina = GetStaminaRestore()?.val ?? 0;
        maxStamina = LPlayer.I.GetConfig()?.Stamina ?? 0;
    }

    public void GetAllianceTechAction(out long action, out long maxAction)
    {
        var asset = GetAllianceTechDonate();
        action = asset?.val ?? 0;
        maxAction = asset == null ? 0 : CH<CRecover>.I(TechDonationId)?.MaxOwn ?? 0;
    }

    public void GetShowAction(out long curAction, out long restoreMaxAction) =>
        GetShowItem(ConfigID.Player_Action, out curAction, out restoreMaxAction);

    public void GetShowItem(int id, out long cur, out long restoreMax)
    {
        if (GrowthOf(id, out cur, out restoreMax) is not { } growth) return;

        CurAction = growth.Amount;
        RestoreActionTotalTime = growth.MillisecondsToFull;
    }

    public void GetAllianceTechShowAction(out long curAction, out long restoreMaxAction)
    {
        if (GrowthOf(TechDonationId, out curAction, out restoreMaxAction) is not { } growth) return;

        CurAction = growth.Amount;
        RestoreTechActionTotalTime = growth.MillisecondsToFull;
    }

    public void GetShowStamina(out long curStamina, out long restoreMaxStamina)
    {
        if (GrowthOf(ConfigID.Stamina_Player) is not { } growth)
        {
            GetStamina(out curStamina, out restoreMaxStamina);
            return;
        }

        curStamina = Math.Min(growth.Amount, growth.Max);
        restoreMaxStamina = growth.Max;
    }

    public void GetShowHelpEnergy(out long curAction, out long restoreMaxAction)
    {
        if (GrowthOf(HelpEnergyId, out curAction, out restoreMaxAction, unknownMax: DefaultMaxHelpEnergy) is not { } growth) return;

        CurHelpEnergy = growth.Amount;
        RestoreHelpEnergyTotalTime = growth.MillisecondsToFull;
    }

    /// <param name="unknownMax">The maximum to show until the server has sent the amount.</param>
    Growth? GrowthOf(int id, out long amount, out long max, long unknownMax = 0)
    {
        var growth = GrowthOf(id);
        amount = growth?.Amount ?? 0;
        max = growth?.Max ?? unknownMax;
        return growth;
    }

    /// <summary>Regeneration stops at the limit, but an amount that the server has sent above the limit isn't reduced.</summary>
    Growth? GrowthOf(int id)
    {
        if (GetRestore(id) is not { } asset) return null;

        if (asset.grow is not { durationMs: > 0, growVal: > 0 } grow || asset.val >= grow.growMax)
            return new(asset.val, asset.grow?.growMax ?? 0, MillisecondsToFull: 0);

        // The last step is in the future while the server delays the growth.
        long elapsed = Math.Max(0, GameTime.Time - grow.lastGrowTs);
        long stepsToFull = (grow.growMax - asset.val + grow.growVal - 1) / grow.growVal;
        long amount = Math.Min(asset.val + elapsed / grow.durationMs * grow.growVal, grow.growMax);
        return new(amount, grow.growMax, Math.Max(0, stepsToFull * grow.durationMs - elapsed));
    }

    readonly record struct Growth(long Amount, long Max, long MillisecondsToFull);
}
