namespace UI;

/// <summary>Says in a word and a sign what a line-up is doing.</summary>
public sealed class FormationState : Component
{
    public sealed class StateInfo
    {
        public int state;
        public string str = "";
        public Picture? img;
        public Color color;
    }

    /// <summary>A state of the client's own, besides those that the server tells.</summary>
    const int Attacking = 100;

    public Text LabDes;
    public Image imgIcon;
    public List<StateInfo> stateList = [];

    public void SetState(Lineup lineup)
    {
        int state = lineup.IsInOthersBuilding ? Attacking : lineup.state;
        if (stateList.FindLast(info => info.state == state) is not { } found) return;

        LabDes.Value = LocalizationMgr.Get(found.str);
        LabDes.Color = found.color;
        imgIcon.Picture = found.img;
    }
}
