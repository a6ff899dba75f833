namespace UI;

/// <summary>
/// What the next level of something that the dragon learns takes, and the ways there: shared by the dragon's home and the window that shows
/// one technology.
/// </summary>
static class DragonNeeds
{
    /// <summary>Names the era that opens the technology.</summary>
    public static string WhatOpens(DragonTech tech) =>
        LocalizationMgr.Format("Receive_Unlock_tips_Common", CChapterReward.EraName(tech.NextConfig!.EraLevel));

    /// <summary>Shows the level that must be reached first: one of the plainer technology, or the castle's.</summary>
    public static void ShowLevel(TechDetailGridItem cell, DragonTech tech)
    {
        if (tech.UpdateRequiredTech is { } needed)
            cell.InitDragonTech(needed.Quality, needed.Level);
        else
            cell.InitCityTech(tech.NextConfig!.CityLevelLimit);
    }

    /// <summary>Leads to what is missing besides the price.</summary>
    /// <param name="show">Shows the technology of that quality.</param>
    public static void GoToMissing(DragonTech tech, Action<int> show)
    {
        if (!tech.CheckUnlock())
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Era);
        else if (!tech.HasCastle)
            UIMainCityLevelUp.OpenUntil(tech.NextConfig!.CityLevelLimit);
        else if (tech.UpdateRequiredTech is { } needed)
            show(needed.Quality);
    }

    /// <summary>Buys levels. The button waits until the server has answered.</summary>
    public static void Learn(DragonTech tech, int levels, BtnUpgrade button)
    {
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_SKILL_UPGRADE);
        button.btnWaitCMD.Alive?.InitMgr<DragonUpgradeAck>();
        DragonData.I.UpgradDragonTech(tech.Quality, levels);
    }
}
