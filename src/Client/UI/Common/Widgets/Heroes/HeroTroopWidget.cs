namespace UI;

/// <summary>A card with the numbers of a line-up. Each can be hidden with -1.</summary>
public class HeroTroopWidget(SceneObject? root) : HeroNewWidget(root)
{
    public virtual void SetNum(int num) => ShowValue("Item/Num", num > 0, $"X{num}");

    public virtual void SetTroop(int troop) => ShowValue("Item/Troop", troop >= 0, $"{troop}");

    public virtual void SetPower(long power) => ShowValue("Item/Attack", power >= 0, UIStringUtils.ExchangeCostValue(power));

    public virtual void SetData(HeroData? heroData, int linupId, int count, long power)
    {
        SetData(heroData);
        SetTroopStats(linupId, count, power);
    }

    public virtual void SetData(cspb.HeroData? heroData, int linupId, int count, long power)
    {
        SetData(heroData);
        SetTroopStats(linupId, count, power);
    }

    public void SetTroopStats(int linupId, int count, long power)
    {
        SetTroop(linupId);
        SetNum(count);
        SetPower(power);
    }

    void ShowValue(string path, bool shown, string text)
    {
        GetChild(path).Alive?.Active = shown;
        UIHelper.SetText(GetChild(path), "Text", text);
    }
}
