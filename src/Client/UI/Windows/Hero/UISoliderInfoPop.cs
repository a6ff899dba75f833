using Dizi.Game.Data;
using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.UI;

public sealed class UISoliderInfoPopData : UIData
{
    public required SameSoldier SameSoldier;
}

/// <summary>
/// Shows a soldier level by level, with the values that result from the player's castle level. Also says how to get one, unless the player
/// has had one since the login.
/// </summary>
public sealed class UISoliderInfoPop : UIPopWinBase
{
    [PopupField("Root/Head/Head")] Image picture;
    [PopupField("Root/Head/Quality")] Image frame;
    [PopupField("Root/Head/Lv/bg")] Image starsBackground;
    [PopupField("Root/Head/Lv")] CompSoldierStar lv;
    [PopupField("Root/Introduce/Text")] Text description;
    [PopupField("Root/Introduce/HowToGet")] Text howToGet;

    List<CArmy> soldierList = [];
    int levelIndex;

    public override string assetPath => "Hero/UISoldierInfoV2";
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;

    public void SetWindowInfo(int index)
    {
        levelIndex = index;
        var soldier = soldierList[index];
        SetTopTitle(LocalizationMgr.Get(soldier.Name));
        description.Value = LocalizationMgr.Get(soldier.Desc);
        UICmpTools.SetImage(picture, "SoldiersCardAtlas", soldier.Icon);
        UIHelper.SetQualityPaper(frame, soldier.Rarity);
        starsBackground.Color = UIHelper.GetArmyRarityColor(soldier.Rarity);
        lv.SetLv(soldier.Quality);

        Write("Hp", CityValueOf(SPRITE_MAX_HP, soldier.MaxHp));
        Write("Attack", CityValueOf(SPRITE_ATK, soldier.Atk));
        Write("Deffance", CityValueOf(SPRITE_DEF, soldier.Def));
        Write("Speed", soldier.MidSpeed);
        Write("Land", soldier.ArmyCount);

        int CityValueOf(int attribute, int value) =>
            ArmyFormationUtils.GetArmyPlayerAttribute(attribute, value, LPlayer.I.GetMainCityLevel(), soldier.ArmyType);
    }

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Left").OnEachClick(() => Page(-1));
        sceneObject.Child("Root/Right").OnEachClick(() => Page(1));
    }

    protected override void OnShown()
    {
        var kind = ((UISoliderInfoPopData)InitData!).SameSoldier;
        soldierList = [.. kind.soliderSameTypeDic.Values.Select(card => card.cfg).OfType<CArmy>()];
        howToGet.SceneObject.Active = !kind.isOwn;
        howToGet.Value = kind.HowToGet;
        SetWindowInfo(0);
    }

    void Page(int step) => SetWindowInfo((levelIndex + step + soldierList.Count) % soldierList.Count);

    void Write(string attribute, double value) => sceneObject.Get<Text>($"Root/Attr/{attribute}/Count").Value = $"{value}";
}
