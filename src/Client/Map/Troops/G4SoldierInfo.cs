namespace G4;

/// <summary>Properties of a single figure in a troop on the map.</summary>
public sealed class G4SoldierInfo
{
    /// <summary>Its number in the formation.</summary>
    public int index;

    /// <summary>The row of a soldier; 0 for all others.</summary>
    public int id;

    /// <summary>The kind of a soldier; 0 for all others.</summary>
    public int soldierType;

    /// <summary>How many soldiers of this kind attack at the same time when only one kind attacks.</summary>
    public int max_atk_count;

    /// <summary>The name of its pictures.</summary>
    public string path = "";

    /// <summary>Scale relative to the default size of soldiers, heroes or dragons.</summary>
    public float scale = 1;

    /// <summary>Delay between the order to attack and the actual attack, in seconds.</summary>
    public float atkDelay;

    /// <summary>Act sets for the figure's own attack. As with the following lists, one of them is chosen at random each time.</summary>
    public List<string> normal_atk_skill_act = [];

    /// <summary>Act sets for the figure's death.</summary>
    public List<string> dead_skill_act = [];

    /// <summary>Act sets for an attack by the whole troop.</summary>
    public List<string> troop_atk_skill_act = [];

    /// <summary>Act sets for being hit.</summary>
    public List<string> troop_under_atk_act = [];
}
