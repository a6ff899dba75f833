namespace Logic;

/// <summary>The marks that the player, their alliance and their horde have placed on the map, newest first.</summary>
public sealed class LMapMarkingMgr : SessionIns<LMapMarkingMgr>
{
    const int UnionCategory = 2, HordeCategory = 3;

    /// <summary>The player's own kinds of marks.</summary>
    const int Special = 13350001, Friend = 13350002, Enemy = 13350003;

    List<Sign> markList = [];

    public LMapMarkingMgr()
    {
        MessageMgr.RegisterMsg<GetAllSignAck>(this, OnGetAllSignAck, silentRefusal: true);
        MessageMgr.RegisterMsg<SignNtf>(this, OnSignNtf);
        EventMgr.RegisterEvent(TEventType.AllianceJoining, GetAllSign, this);
        EventMgr.RegisterEvent(TEventType.AllianceExiting, GetAllSign, this);
    }

    /// <summary>Number of slots for the alliance's marks.</summary>
    public int AllianceMarkNum => CH<CMapMark>.RawList().Count(row => row.Category == UnionCategory);

    /// <summary>Number of slots for the horde's marks.</summary>
    public int HordeMarkNum => CH<CMapMark>.RawList().Count(row => row.Category == HordeCategory);

    public int PersonalMarkNum => 100;

    public int AllMarkNum => AllianceMarkNum + HordeMarkNum + PersonalMarkNum;

    public IReadOnlyList<Sign> AllMarkList => markList;

    public void GetAllSign() => MessageMgr.Send(new GetAllSignReq());

    public void DoAddSignReq(SignCategory category, int cfgId, Coord coord, MapUnitType unitType, int level, string desc) =>
        MessageMgr.Send(new AddSignReq
        {
            category = category,
            cfgID = cfgId,
            coord = coord,
            targetType = unitType,
            level = level,
            remark = desc,
        });

    /// <summary>Changes the kind and text of a mark.</summary>
    public void DoUpdateSignReq(long id, int newCfgId, SignCategory category, string desc) =>
        MessageMgr.Send(new UpdateSignReq { ID = id, cfgID = newCfgId, category = category, remark = desc });

    public void DoDeleteSignReq(long id, SignCategory category, int cfgId) =>
        MessageMgr.Send(new DeleteSignReq { ID = id, category = category, cfgID = cfgId });

    public List<Sign> GetMarkListSpecail() => PersonalMarks(Special);
    public List<Sign> GetMarkListFriend() => PersonalMarks(Friend);
    public List<Sign> GetMarkListEnemy() => PersonalMarks(Enemy);
    public List<Sign> GetMarkListAlliance() => GetCategoryMarks(SignCategoryUnion);
    public List<Sign> GetMarkListHorde() => GetCategoryMarks(SignCategoryHorde);

    public List<Sign> GetCategoryMarks(SignCategory category) => markList.FindAll(sign => sign.category == category);

    public Sign? GetSingleData(long id) => markList.Find(sign => sign.ID == id);

    /// <summary>Whether a mark of this kind already exists.</summary>
    public bool CheckRepeat(SignCategory category, int cfgId) => markList.Exists(sign => sign.category == category && sign.CfgID == cfgId);

    /// <summary>Whether there are marks at a position. Returns at most one per category.</summary>
    public bool IsUnitMarked(Coord coord, out Dictionary<SignCategory, Sign> marks)
    {
        marks = [];
        foreach (var sign in markList)
            if (sign.Coord.X == coord.X && sign.Coord.Z == coord.Z) marks.TryAdd(sign.category, sign);

        return marks.Count > 0;
    }

    List<Sign> PersonalMarks(int kind) => markList.FindAll(sign => sign.CfgID == kind);

    void OnGetAllSignAck(GetAllSignAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        markList = answer.signs;
        Sort();
        EventMgr.FireEvent(TEventType.GetAllSignAck, answer);
    }

    void OnSignNtf(SignNtf notice)
    {
        int index = markList.FindIndex(sign => sign.ID == notice.sign.ID);
        if (notice.operation == SignNtfOperationAdd)
            markList.Add(notice.sign);
        else if (notice.operation == SignNtfOperationUpdate && index >= 0)
            markList[index] = notice.sign;
        else if (notice.operation == SignNtfOperationDelete && index >= 0)
            markList.RemoveAt(index);

        Sort();
        EventMgr.FireEvent(TEventType.SignNtf, notice);
    }

    void Sort() => markList = [.. markList.OrderByDescending(sign => sign.signedTs)];
}
