using Dizi.Game.Data;
using Dizi.UI;

namespace Dizi.Game.Tutorial;

public enum TutorStep
{
    STEP_START_DIALOGUE, STEP_BATTLE_BTN, STEP_FIGHT_DIALOGUE, STEP_LEVEL_BTN, STEP_SPAWN_SOLIDER,
    STEP_LOTTERY, STEP_COMPOSE_BTN, STEP_COMPOSE_SOLIDER, STEP_FINISH_DIALOGUE, STEP_NONE,
}

/// <summary>The stages' own tutorial. It consists of numbered steps, and the current one is stored on the device.</summary>
public sealed class TutorialMgr : SessionIns<TutorialMgr>
{
    readonly Dictionary<TutorStep, Action> stepAction = [];

    /// <summary>Sets a step's action, replacing any earlier one.</summary>
    public void RegisterStepTrigger(TutorStep step, Action action) => stepAction[step] = action;

    /// <summary>Goes through the steps in order, and runs the action of each that is the current step at that moment.</summary>
    public void Trigger(params ReadOnlySpan<TutorStep> steps)
    {
        foreach (var step in steps)
            if (IsCurStep(step)) stepAction.GetValueOrDefault(step)?.Invoke();
    }

    public bool IsCurStep(TutorStep step) => ServerGameData.I.GetCurTutorialStep() == (int)step;

    /// <summary>Advances to the next step, if the given one is the current step.</summary>
    public void FinishStep(TutorStep step)
    {
        if (!IsCurStep(step)) return;

        UITutorialHand.Hide();
        ServerGameData.I.UpdateTutorialStep((int)step + 1);
    }
}
