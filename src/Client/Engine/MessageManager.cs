/*
 * Numbers the messages passed to onMessage, where the number tells the receiver what the second
 * argument is: an Item for MSG_ItemAdd, a PropertyBase for MSG_ItemProperty, a LevelInstance for
 * MSG_LevelState.
 */
namespace GameEngine;

/// <summary>Ids of messages for <see cref="BaseObject.onMessage"/>.</summary>
public sealed class MessageManager : Singleton<MessageManager>
{
    public const int
        MSG_LevelPass = 1,
        MSG_PVPMatch = 2,
        MSG_LevelStar = 3,
        MSG_LevelState = 4,

        MSG_ItemAdd = 10,
        MSG_ItemProperty = 11,
        MSG_ItemUse = 12,
        MSG_ItemRemove = 13,

        MSG_CharacterState = 20,
        MSG_CharacterProperty = 21,

        MSG_UI = 30,
        MSG_Mission = 40,
        MSG_PayReq = 50,
        MSG_Pay = 51,

        MSG_AccountLogin = 60,
        MSG_AccountLogout = 61,
        MSG_AccountChange = 62,
        MSG_AccountExit = 63,

        MSG_BuffAdd = 70,
        MSG_BuffRemove = 71;
}
