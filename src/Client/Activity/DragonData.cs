namespace Logic;

[Later("Activity")]
public sealed class DragonData : SessionIns<DragonData>
{
    public void RegMsg() { }
    public void Init() { }

    /// <summary>Of the technology of that quality; 0 while it is locked.</summary>
    public int TechLevel(int quality) => 0;

    public DragonDataInfo mDragonInfo { get; } = new();

    public OnlineReward? mOnlineReward => null;
}

[Later("Activity")]
public sealed class DragonDataInfo
{
    public List<DragonTech> Techs { get; } = [];
}

[Later("Activity")]
public sealed class DragonTech
{
    public bool ReadToUpdate => false;

    public bool CheckUnlock() => false;
}
