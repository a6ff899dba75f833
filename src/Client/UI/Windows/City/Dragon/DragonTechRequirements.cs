namespace UI;

/// <summary>
/// Requirements for the next level of a dragon technology, and how to meet them. Shared by the dragon's home and the window for a single
/// technology.
/// </summary>
static class DragonTechRequirements
{
    /// <summary>Text that names the era that the next level requires.</summary>
    public static string GetUnlockHint(DragonTech tech) =>
        LocalizationMgr.Format("Receive_Unlock_tips_Common", CChapterReward.EraName(tech.NextConfig!.EraLevel));

    /// <summary>Shows which level is required: that of the previous technology or, for the first one, the castle's.</summary>
    public static void ShowRequiredLevel(TechDetailGridItem cell, DragonTech tech)
    {
        if (tech.UpdateRequiredTech is { } needed)
            cell.InitDragonTech(needed.Quality, needed.Level);
        else
            cell.InitCityTech(tech.NextConfig!.CityLevelLimit);
    }

    /// <summary>Leads to the first requirement that isn't met. Doesn't check the price.</summary>
    /// <param name="show">Shows the technology of the given quality.</param>
    public static void GoToRequirement(DragonTech tech, Action<int> show)
    {
        if (!tech.CheckUnlock())
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Era);
        else if (!tech.HasRequiredCityLevel)
            UIMainCityLevelUp.OpenForLevel(tech.NextConfig!.CityLevelLimit);
        else if (tech.UpdateRequiredTech is { } needed)
            show(needed.Quality);
    }

    /// <summary>Buys levels. The button is blocked until the server has answered.</summary>
    public static void Learn(DragonTech tech, int levels, BtnUpgrade button)
    {
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_SKILL_UPGRADE);
        button.btnWaitCMD.Alive?.InitMgr<DragonUpgradeAck>();
        DragonData.I.UpgradDragonTech(tech.Quality, levels);
    }
}
