using Game.Level;
using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace Logic;

/// <summary>Sends requests about technologies and soldier skills, handles the answers, and provides the city's level.</summary>
public sealed class LSkill : SessionIns<LSkill>
{
    const int SkillSlots = 4;

    public int SKILL_LEVEL_LMT => (int)MetaConfig.SkillMaxLevel;

    static SkillGameData Skills => SkillGameData.I;
    static Dizi.Game.Data.BuildingTechInfo? Castle => BuildingTechData.I.Find(TechType.Castle);

    public void Init()
    {
        MessageMgr.RegisterMsg<GetTechInfoAck>(this, answer => Skills.SetSkillData(answer.cityTechs));
        MessageMgr.RegisterMsg<TechInfoNtf>(this, notice => Skills.SetSkillData(notice.cityTechs));
        MessageMgr.RegisterMsg<ResearchCityTechAck>(this, answer => OnResearch(answer.errCode, answer.tech));
        MessageMgr.RegisterMsg<ResearchCityTechsAck>(this, answer => OnResearch(answer.errCode, answer.tech));
        MessageMgr.RegisterMsg<ResearchTechAck>(this, OnUpgradeSkillAck);
        MessageMgr.RegisterMsg<UnlockTechNtf>(this, OnGetNewSkillNtf);
        MessageMgr.RegisterMsg<UnlockTechAck>(this, OnUnLockSkillAck);
    }

    public void RequestAllSkills() => MessageMgr.Send(new GetTechInfoReq());

    public void UpgradeSkill(TechData data) => MessageMgr.Send(new ResearchCityTechReq { techTypeId = data.Type });

    public void UpgradeSkillQuick(TechData data, int num) =>
        MessageMgr.Send(new ResearchCityTechsReq { techTypeId = data.Type, times = num });

    public void UpgradeSkill(SkillData data) => MessageMgr.Send(new ResearchTechReq { techTypeId = data.Skill.type });

    public void RequestUnLockSkill(int typeID) => MessageMgr.Send(new UnlockTechReq { techTypeId = typeID });

    /// <summary>1 while nobody is logged in, and 0 between login and the arrival of the technologies.</summary>
    public int GetMainCityLevel() => Castle?.CurLevel ?? 1;

    public int GetMaxMergeLevel() => Castle?.GetCfg()?.MergeLv ?? 0;

    /// <summary>In the early game, every ten stages allow another level. After that, the maximum depends on the castle.</summary>
    public int GetMaxTrainLevel()
    {
        int byStage = Math.Max(1, (LevelGameData.I.CurrGameLevel + 2) / 10);
        int initial = (int)MetaConfig.InitialTrainingLevel;
        if (byStage <= initial) return byStage;

        return Math.Max(initial, Skills.MaxTrainingLevel);
    }

    /// <summary>The soldier type itself, followed by the row ids of the skills that its evolution has opened.</summary>
    public int[] GetAllUnLockSkillByType(int soldierType)
    {
        int[] open = LEvolution.I.GetEvolutionData(soldierType).GetSoldierSkillIdArr();
        var openSlots = Enumerable.Range(1, SkillSlots).Where(slot => open.Contains(slot));
        var skills = openSlots.Select(slot => SkillIdOf(soldierType, slot)).Where(id => CH<CR8Skill>.I(id) != null);
        return [soldierType, .. skills];
    }

    /// <summary>Row id of a soldier type's skill in the given slot, starting at 1.</summary>
    public static int SkillIdOf(int soldierType, int slot) => soldierType * 1000 + 100 * slot + 10001;

    static void OnResearch(ErrCode err, Technology? tech)
    {
        if (err == ErrCodeSuccess) Skills.UpdateTechLevel(tech);
    }

    static void OnUpgradeSkillAck(ResearchTechAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        Skills.UpdateSkillLevel(answer.tech);
        EventMgr.FireEvent(TEventType.OnUpgradeSkillAck, answer);
    }

    static void OnGetNewSkillNtf(UnlockTechNtf notice)
    {
        if (notice.tech == null) D.Log("解锁技能，但是arg.tech为空");
        if (Skills.UpdateSkillLevel(notice.tech) is { } skill)
            EventMgr.FireEvent(TEventType.OnGetNewSkill, skill);
    }

    static void OnUnLockSkillAck(UnlockTechAck answer)
    {
        if (answer.errCode != ErrCodeSuccess)
        {
            D.Log("<color=red>errCode:{0}</color>", answer.errCode);
            return;
        }

        if (Skills.UpdateSkillLevel(answer.tech) is not { } skill) return;

        skill.IsNew = true;
        EventMgr.FireEvent(TEventType.OnUnlockSkill, skill);
        GameLevelManager.I.Soldier?.UpdateSoldierSkillByUnLock(skill);
        GameLevelManager.I.Soldier?.RefreshAllComposeSoldier();
    }
}
