using Dizi.Game.Data;
using Dizi.UI;

namespace Dizi.Game.Tutorial;

public enum TutorStep
{
    STEP_START_DIALOGUE, STEP_BATTLE_BTN, STEP_FIGHT_DIALOGUE, STEP_LEVEL_BTN, STEP_SPAWN_SOLIDER,
    STEP_LOTTERY, STEP_COMPOSE_BTN, STEP_COMPOSE_SOLIDER, STEP_FINISH_DIALOGUE, STEP_NONE,
}

/// <summary>The formation game's own tutorial: numbered steps, of which the device remembers the current one.</summary>
public sealed class TutorialMgr : SessionIns<TutorialMgr>
{
    readonly Dictionary<TutorStep, Action> stepAction = [];

    /// <summary>Sets what a step does, in place of its earlier action.</summary>
    public void RegisterStepTrigger(TutorStep step, Action action) => stepAction[step] = action;

    /// <summary>Runs the action of each step that is the current one when its turn comes.</summary>
    public void Trigger(params ReadOnlySpan<TutorStep> steps)
    {
        foreach (var step in steps)
            if (IsCurStep(step)) stepAction.GetValueOrDefault(step)?.Invoke();
    }

    public bool IsCurStep(TutorStep step) => ServerGameData.I.GetCurTutorialStep() == (int)step;

    /// <summary>Goes on to the next step, if this is the current one.</summary>
    public void FinishStep(TutorStep step)
    {
        if (!IsCurStep(step)) return;

        UITutorialHand.Hide();
        ServerGameData.I.UpdateTutorialStep((int)step + 1);
    }
}
