namespace UI;

public partial class UIMailBattleReport
{
    /// <summary>Nodes of the older type of reward cell. Any of them may be missing.</summary>
    public sealed class RewardItem
    {
        public Text? _name, _num, _backNum, descText;
        public Image? _icon, _qualityBG;
        public SceneObject? _root, descRootObj, star;

        public void Reset()
        {
            _root.Alive?.Active = true;
            descRootObj.Alive?.Active = false;
            star.Alive?.Active = false;
        }

        public void SetAmount(string amount)
        {
            _num.Alive?.Value = amount;
            _backNum.Alive?.Value = amount;
        }

        public void SetDesc(string desc)
        {
            descRootObj.Alive?.Active = desc != "";
            descText.Alive?.Value = desc;
        }

        public void SetStar(int id, bool show) => UIItemUtils.SetEquipStars(star, id, show);
    }
}
