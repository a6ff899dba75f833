namespace GameEngine;

// Every character property that the engine has a number for. A new set holds only some; the game adds what it needs.
public partial class CharacterAttribute
{
    public const int ID_Level = 0, ID_Name = 1, ID_HP = 2, ID_MaxHP = 3, ID_MP = 4, ID_MaxMP = 5, ID_AP = 6, ID_EP = 7, ID_EXP = 8;
    public const int ID_MaxEXP = 9, ID_MaxEP = 10, ID_MaxAP = 11;
    public const int ID_PlaneId = 20, ID_Camp = 21, ID_TempCamp = 22, ID_Gender = 23, ID_Profession = 24, ID_Race = 25, ID_Country = 26;
    public const int ID_CE = 27, ID_Generation = 28, ID_NirvanaTime = 29;
    public const int ID_Strength = 30, ID_Intelligence = 31, ID_Attack = 32, ID_Defence = 33, ID_Agility = 34, ID_Spirit = 35;
    public const int ID_Stamina = 36, ID_Crits = 37, ID_Armor = 38, ID_ARP = 39;
    public const int ID_HPRate = 40, ID_MPRate = 41, ID_APRate = 42, ID_EPRate = 43, ID_CritsRate = 44, ID_HitRate = 45;
    public const int ID_DodgeRate = 46, ID_ParryRate = 47, ID_ReboundRate = 48;
    public const int ID_WalkSpeed = 50, ID_MaxWalkSpeed = 51, ID_RunSpeed = 52, ID_MaxRunSpeed = 53, ID_RushSpeed = 54;
    public const int ID_MaxRushSpeed = 55, ID_FlySpeed = 56, ID_MaxFlySpeed = 57, ID_JumpSpeed = 58, ID_MaxJumpSpeed = 59;
    public const int ID_SkywalkSpeed = 60;
    public const int ID_AttackSpeed = 70, ID_MaxAttackSpeed = 71, ID_AttackAcceleration = 72, ID_RunAcceleration = 73;
    public const int ID_ActiveRange = 80, ID_TrackRange = 81, ID_AttackRange = 82, ID_FollowRange = 83, ID_Collider = 84;
    public const int ID_TalkDistance = 84, ID_Size = 85;
    public const int ID_HPHurt = 90, ID_HPDelta = 91, ID_HPHit = 92, ID_ADBonus = 92, ID_APBonus = 93, ID_Stealth = 94, ID_Silent = 95;
    public const int ID_Purge = 96, ID_Provoke = 97, ID_Rampage = 98, ID_TrackMode = 99;
    public const int ID_ActStart = 100, ID_ActEnd = 101, ID_AddItem = 102, ID_RemoveItem = 103, ID_ItemCount = 104, ID_FirstAttack = 105;
    public const int ID_FirstHit = 106, ID_FirstSkill = 107, ID_FirstDie = 108, ID_LevelName = 109;
    public const int ID_SkillPoint = 110, ID_Unlock = 111, ID_Money = 112, ID_State = 113, ID_Visible = 114, ID_Mission = 116;
    public const int ID_AddBuff = 117, ID_RemoveBuff = 118, ID_Clarity = 119;
    public const int ID_Block = 120, ID_AddNpc = 130, ID_TrackGroup = 140, ID_CampEnemy = 150, ID_CampAlly = 151, ID_HeadIcon = 160;
    public const int ID_Holy = 160, ID_CritsBonus = 170;
    public const int ID_KillKind = 1390, ID_KillId = 1391, ID_TreadKind = 1500, ID_HurtKind = 1800, ID_HurtId = 1810;
    public const int ID_HurtResult = 1812, ID_HitKind = 1820, ID_HitId = 1830, ID_SkillId = 1840, ID_WeaponId = 1850, ID_Collide = 1920;
    public const int ID_Select = 1930;
}
