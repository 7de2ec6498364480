using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // the game's functions that are open to it
{
    const string FunctionRecord = "activate_function_rec";
    const int Functions = 100;

    [Schema]
    static void DeclareFunctions(ServerSchema schema) => schema.AddRecord(FunctionRecord, OUTER_TYPE_DWORD);

    /// <summary>All are open: a client refuses the panels of a function that isn't here.</summary>
    [Entering]
    void PrepareFunctions()
    {
        var open = Record(FunctionRecord);
        for (var function = open.GetRowCount() + 1; function <= Functions; function++)
            open.AddRow(function);
    }
}
