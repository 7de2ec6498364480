using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // the game's functions that are open to it
{
    const string FunctionRecord = "activate_function_rec";
    const int Functions = 100;

    [Schema]
    static void DeclareFunctions(ServerSchema schema) => schema.AddRecord(FunctionRecord, OUTER_TYPE_DWORD);

    /// <summary>What the sample game has nothing for, and what comes with the level.</summary>
    static readonly AFMFunction[] Closed =
    [
        AFMFunction.AFM_WING_FUNCTION,
        AFMFunction.AFM_BAPTISE, AFMFunction.AFM_FORGING, AFMFunction.AFM_SMELT, AFMFunction.AFM_EQUIP_ELF_LOW, AFMFunction.AFM_EQUIP_ELF_HIGH,
    ];

    /// <summary>Nearly all are open: a client refuses the panels of a function that isn't here.</summary>
    [Entering(-1)]
    void PrepareFunctions()
    {
        for (var function = 1; function <= Functions; function++)
            if (!Closed.Contains((AFMFunction)function))
                OpenFunction((AFMFunction)function);
    }

    void OpenFunction(AFMFunction function)
    {
        var open = Record(FunctionRecord);
        if (FindRow(open, (int)function) < 0)
            open.AddRow((int)function);
    }
}
