using System.Diagnostics;

namespace GameEngine;

public enum ExceptionCodes
{
    ERR_CANNOT_WRITE_TO_FILE, ERR_INVALID_STATE, ERR_INVALIDPARAMS, ERR_RENDERINGAPI_ERROR, ERR_DUPLICATE_ITEM,
    ERR_ITEM_NOT_FOUND, ERR_FILE_NOT_FOUND, ERR_INTERNAL_ERROR, ERR_RT_ASSERTION_FAILED, ERR_NOT_IMPLEMENTED,
}

public static class Exception
{
    /// <summary>Logs an error with its call stack and returns: nothing is thrown.</summary>
    public static void GE_EXCEPT(ExceptionCodes num, string desc, string src) =>
        LogManager.writeError($"{desc}\n{new StackTrace(skipFrames: 1, fNeedFileInfo: true)}", src);
}
