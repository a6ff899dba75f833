namespace G4;

/// <summary>What one model of a marching troop is built from.</summary>
public sealed class G4SoldierInfo
{
    public int id;
    public int soldierType;
    public int index;
    public string name = "";
    public string path = "";
    public int max_atk_count;
    public float atkDelay;
    public float atkCD;
    public List<string> normal_atk_skill_act = [];
    public List<string> dead_skill_act = [];
    public List<string> troop_atk_skill_act = [];
    public List<string> troop_under_atk_act = [];
}
