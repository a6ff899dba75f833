namespace Logic;

/// <summary>
/// Camp ties: a sequence of bonds that each make the soldiers stronger, in sections by merge level, and a separate series of milestones
/// that leads to a hero. The state of each bond is stored in its table row.
/// </summary>
public sealed partial class CampTiesMgr : SessionIns<CampTiesMgr>
{
    /// <summary>The bonds of each section.</summary>
    readonly Dictionary<int, List<CArmybondage>> dataDic = [];

    CampTies? currentCampTie;

    public void InitData()
    {
        BuildSections();
        BuildMilestones();

        MessageMgr.RegisterMsg<CampTiesAck>(this, answer => OnTieAnswer(answer.err, answer.ties));
        MessageMgr.RegisterMsg<CampTiesUnlockAck>(this, answer => OnTieAnswer(answer.err, answer.ties));
        MessageMgr.RegisterMsg<CampTiesNtf>(this, notice => UpdateTie(notice.ties));
        MessageMgr.RegisterMsg<CampTiesRewardNtf>(this, notice => UpdateMilestones(notice.counter, notice.Claimed));
        MessageMgr.RegisterMsg<CampTiesClaimAck>(this, OnCampTiesClaimAck);
        MessageMgr.RegisterMsg<CampTiesInfoAck>(this, answer => UpdateMilestones(answer.counter, answer.Claimed));
        RequestCampTies();
    }

    public void RequestCampTies()
    {
        MessageMgr.Send(new CampTiesReq());
        MessageMgr.Send(new CampTiesInfoReq());
    }

    public void RequestCampTiesUnlock() => MessageMgr.SendOnce(new CampTiesUnlockReq());

    /// <summary>Sections count from 1.</summary>
    public List<CArmybondage>? GetSectionDatas(int id) => dataDic.GetValueOrDefault(id);

    public bool IsMaxSection(int id) => id >= dataDic.Count;

    public CArmybondage? GetTieData(int id) => CH<CArmybondage>.I(id);

    public CampTies? GetCurrentCampTie() => currentCampTie;

    /// <summary>Bonus of the ties to the soldiers' power: 0.1 means 10%. It only applies once the hero has been claimed.</summary>
    public double Bonus
    {
        get
        {
            if (!CampTieHeroClaimed() || currentCampTie is not { } tie) return 0;

            return (GetTieData(tie.ID)?.Bonus ?? 0) / 10_000.0;
        }
    }

    /// <summary>Whether a bond of the current section is complete and hasn't been shown.</summary>
    public bool CheckHasNew()
    {
        if (currentCampTie == null || GetTieData(currentCampTie.ID) is not { } current) return false;

        return SectionOf(current).Exists(row => row.isNew && row.IsComplete());
    }

    protected override void OnSessionEnd()
    {
        foreach (var row in CH<CArmybondage>.RawList())
        {
            row.Progress = 0;
            row.isNew = false;
        }
    }

    void BuildSections()
    {
        dataDic.Clear();
        int section = 0;
        int highestStar = 0;
        int sum = 0;
        foreach (var row in CH<CArmybondage>.RawList())
        {
            if (row.Star > highestStar)
            {
                highestStar = row.Star;
                section++;
            }

            row.Section = section;
            dataDic.GetOrAdd(section).Add(row);

            row.LastLvTotalAdd = sum;
            sum += row.Effect;
            row.TotalAdd = sum;
        }
    }

    List<CArmybondage> SectionOf(CArmybondage row) => GetSectionDatas(row.Section) ?? [];

    void OnTieAnswer(ErrCode err, CampTies? ties)
    {
        if (err == ErrCodeSuccess) UpdateTie(ties);
    }

    void UpdateTie(CampTies? ties)
    {
        if (ties == null || Unknown.RowOrReport<CArmybondage>(ties.ID) is not { } reached) return;

        bool isFirstReport = currentCampTie == null;
        bool isNewSection = currentCampTie is { } last && reached.Section > GetTieData(last.ID)?.Section;
        bool isLastSection = IsMaxSection(reached.Section);
        foreach (var row in SectionOf(reached))
        {
            row.Progress = ties.status;
            bool isOver = isLastSection && row.IsComplete();
            if (isFirstReport)
                row.isNew = row.Id >= reached.Id && !isOver;
            else if (isNewSection)
                row.isNew = true;
        }

        currentCampTie = ties;
        EventMgr.FireEvent(TEventType.OnCampTieChange, ties);
    }
}
