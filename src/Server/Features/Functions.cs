using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // the game's functions that are open to it
{
    const string FunctionRecord = "activate_function_rec";
    const int Functions = 100;

    [Schema]
    static void DeclareFunctions(ServerSchema schema) => schema.AddRecord(FunctionRecord, OUTER_TYPE_DWORD);

    /// <summary>All are open but those that come with the level: a client refuses the panels of a function that isn't here.</summary>
    [Entering(-1)]
    void PrepareFunctions()
    {
        for (var function = 1; function <= Functions; function++)
            if (function != WingFunction)
                OpenFunction(function);
    }

    void OpenFunction(int function)
    {
        var open = Record(FunctionRecord);
        for (var row = 0; row < open.GetRowCount(); row++)
            if (open.GetRow(row)!.GetValue(0)!.GetInt32() == function)
                return;
        open.AddRow(function);
    }
}
