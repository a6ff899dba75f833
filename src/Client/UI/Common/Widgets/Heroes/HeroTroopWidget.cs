namespace UI;

/// <summary>A card with the numbers of a line-up. Each can be hidden with -1.</summary>
public class HeroTroopWidget(SceneObject? root) : HeroNewWidget(root)
{
    public virtual void SetNum(int num) => ShowFigure("Item/Num", num > 0, $"X{num}");

    public virtual void SetTroop(int troop) => ShowFigure("Item/Troop", troop >= 0, $"{troop}");

    public virtual void SetPower(long power) => ShowFigure("Item/Attack", power >= 0, UIStringUtils.ExchangeCostValue(power));

    public virtual void SetData(HeroData? heroData, int linupId, int count, long power)
    {
        SetData(heroData);
        SetFigures(linupId, count, power);
    }

    public virtual void SetData(cspb.HeroData? heroData, int linupId, int count, long power)
    {
        SetData(heroData);
        SetFigures(linupId, count, power);
    }

    public void SetFigures(int linupId, int count, long power)
    {
        SetTroop(linupId);
        SetNum(count);
        SetPower(power);
    }

    void ShowFigure(string path, bool shown, string text)
    {
        GetChild(path).Alive?.Active = shown;
        UIHelper.SetText(GetChild(path), "Text", text);
    }
}
