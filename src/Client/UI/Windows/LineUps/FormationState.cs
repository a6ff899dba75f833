namespace UI;

/// <summary>Shows a line-up's current activity as a word and an icon.</summary>
public sealed class FormationState : Component
{
    public sealed class StateInfo
    {
        public int state;
        public string str = "";
        public Picture? img;
        public Color color;
    }

    /// <summary>An additional state that only the client uses.</summary>
    const int Attacking = 100;

    public Text LabDes;
    public Image imgIcon;
    public List<StateInfo> stateList = [];

    public void SetState(Lineup lineup)
    {
        int state = lineup.IsInForeignBuilding ? Attacking : lineup.state;
        if (stateList.FindLast(info => info.state == state) is not { } found) return;

        LabDes.Value = LocalizationMgr.Get(found.str);
        LabDes.Color = found.color;
        imgIcon.Picture = found.img;
    }
}
