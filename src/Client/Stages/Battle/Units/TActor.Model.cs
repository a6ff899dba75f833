using Dizi.Game.Event;
using Game.Effect;

namespace Dizi.Game.Sprite;

// Connects the components to the nodes of a model. Parts/unit.xml contains all nodes used here, but any of them may be missing in a model.
public partial class TActor
{
    /// <summary>Effects for the death of a unit, in the colours of each camp.</summary>
    const string OwnDieEffect = "Die/dead_05", EnemyDieEffect = "Die/dead_06";

    void OnLoadEvent(object sender, XEventArgs args)
    {
        if (IsActive) InitModules((SceneObject)args.data!);
    }

    void InitModules(SceneObject model)
    {
        model.SetParent(sceneObject, keepPlace: false);
        model.Transform.ResetLocal();
        VisibleComp.Visible = true;

        var shadow = model.FindChild("Shadow")?.FindBelow<SpriteRenderer>();
        model.Find<LevelStand>("Shadow")?.Show(Data.ArmyTable.Quality);
        MoveComp.Init(model.GetOrAdd<NavAgent>(), model.FindBelow<BoxCollider>());
        InitAnimation(model);
        FightComp.Init();
        model.FindChild(IsOwn ? EnemyDieEffect : OwnDieEffect)?.Active = false;
        EffectComp.Init(model.Find<TSEffect1>(IsOwn ? OwnDieEffect : EnemyDieEffect), FindSoldierEffects(model));
        VisibleComp.Init(model.Find<SpriteRenderer>("Anim"), shadow, model.FindChild("Other"));

        StateComp.Stand();
        HpComp.Init(model);
        IsInitDone = true;
    }

    void InitAnimation(SceneObject model)
    {
        var animator = model.Find<AutoAnimator>("Anim");
        if (animator != null)
            ApplyCampColors(animator, model.Find<SpriteRenderer>("Shadow"));
        else if (model.FindChild("Anim") != null)
            BattleAssets.Report($"脚本AutoAnimator未找到 {LoadComp.currShowModelPath}");

        AnimComp.Init(animator, model.FindChild("Shadow")?.Transform);
        FaceOpponents();
    }

    /// <summary>Sets the colour of the unit's camp. It is set on the material, which all units of the camp share.</summary>
    void ApplyCampColors(AutoAnimator animator, SpriteRenderer? stand)
    {
        bool isSelf = Data.SpriteCamp != SpriteCampEnum.CAMP_ENEMY;
        animator.Init(isSelf);

        var material = isSelf ? animator.m_selfMaterial : animator.m_enemyMaterial;
        if (material == null) return;

        animator.SceneObject.Get<SpriteRenderer>().Material = material;
        stand.Alive?.Material = material;
        if (material.Shader.Name.Contains("SoliderWithColor"))
            material.Color = ColorUtils.ColorFromRGBAString(isSelf ? Data.ArmyTable.SelfColor : Data.ArmyTable.EnemyColor);
    }

    /// <summary>The effects that the unit plays by number: the name of each is its number.</summary>
    static Dictionary<int, TSEffect1> FindSoldierEffects(SceneObject model)
    {
        Dictionary<int, TSEffect1> effects = [];
        if (model.FindChild("SoliderEff") is not { } group) return effects;

        foreach (var child in group.Children)
        {
            if (child.Find<TSEffect1>() is not { } effect) continue;

            int number = int.TryParse(child.Name, out int parsed) ? parsed : 0;
            effects[number] = effect;
        }

        return effects;
    }
}
