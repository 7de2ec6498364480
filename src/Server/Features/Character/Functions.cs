/*
 * Keeps a record of the functions that are open to a player. Entering, growing and finishing a
 * task each run OpenFunctions, which goes through the whole enum and passes what HasEarned allows
 * to OpenFunction. That one skips what is already open, so the round can be repeated without
 * telling anything twice.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // the game's functions that are open to it
{
    const string FunctionRecord = "activate_function_rec";
    const int AfterTask = 1;

    [Schema]
    static void DeclareFunctions(ServerSchema schema) => schema.AddRecord(FunctionRecord, OUTER_TYPE_DWORD);

    public bool IsOpen(AFMFunction function) => Record(FunctionRecord).FindRow((int)function) >= 0;

    /// <summary>
    /// While this is set, functions are still recorded and told as deeds, but the client gets no
    /// message.
    /// </summary>
    bool OpensQuietly { get; set; }

    [Entering(-1)]
    void OpenFunctions()
    {
        foreach (var function in Enum.GetValues<AFMFunction>())
            if (function != AFMFunction.NONE_FUNCTION_TYPE && HasEarned(function))
                OpenFunction(function);
    }

    void OpenFunction(AFMFunction function)
    {
        if (IsOpen(function))
            return;
        // The row comes before the deed, so that IsOpen is already true for whatever answers
        // Opening.
        Record(FunctionRecord).AddRow((int)function);
        Did(new Opening(function));
        if (!OpensQuietly)
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ACTIVATE_FUNCTION, (int)S2C_FuncActivity_SubMsg.S2C_ACTIVATE_FUNCTION_ACTIVATE, (int)function);
    }

    [Command("function ID")]
    void OpenFunctionByLine(int function) => OpenFunction((AFMFunction)function);

    /// <summary>A function without a row is open from the beginning.</summary>
    bool HasEarned(AFMFunction function) =>
        World.Tables.Get<ActivateFunctionData>().GetTemplate((int)function, allowNull: true) is not { } row
        || row.Value > 0 && (row.Type == AfterTask ? Record(TasksDone).FindRow(row.Value) >= 0 : Level >= row.Value);

    [Deed]
    void OpenFunctions(Growth growth) => OpenFunctions();

    [Deed]
    void OpenFunctions(TaskDone task) => OpenFunctions();
}
