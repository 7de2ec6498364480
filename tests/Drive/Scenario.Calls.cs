using System.Globalization;
using System.Reflection;
using System.Text.Json;

namespace Vela.Drive;

public sealed partial class Scenario // what other parts of the game would do, for panels that nothing in the sample game leads to
{
    /// <summary>
    /// Opens a panel: "-" stands for nothing, "+9" for the second of the server nine from now. A page whose panel doesn't exist yet shows on the main screen.
    /// </summary>
    [Step("open PANEL [PARAMETER…]")]
    void Open(string panel, string[] parameters)
    {
        if (typeof(UIManager).Assembly.GetType("Vela.Client." + panel) is { } type && type.IsSubclassOf(typeof(SubPanelLogic)))
        {
            if (AssetManager.Load("UI/Panel/" + panel, AssetManager.TYPERES.ETE_PREFAB) is not SceneObject template || UIManager.GetPanelScript<PlayerMainPanel>() is not { } main)
                throw new StepFailed($"there is no layout {panel}, or no main screen");
            var page = EngineObject.Copy(template);
            page.transform.AttachTo(main.transform);
            page.SetActive(true);
            var parts = new List<SubPanelLogic>();
            page.GetAll(parts);
            if (parts.Count == 0)
                throw new StepFailed($"the layout {panel} is only a part of a page, and shows nothing by itself");
            parts[0].Init();
            parts[0].Open([.. parameters.Select(Parameter)]);
            game.Frame();
            return;
        }
        UIManager.CreatePanel(panel, true, false, [.. parameters.Select(Parameter)]);
        game.Frame();
    }

    /// <summary>Takes a link to a function of the game, by its row in the table FuncRec.</summary>
    [Step("way ID")]
    void Take(string id)
    {
        if (ObjectManager.mRole is not { } role || TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(id, allowNull: true) is not { } way)
            throw new StepFailed($"there is no way {id}");
        role.GoToEvent(way, []);
        game.Frame();
    }

    static object? Parameter(string word) => word switch
    {
        "-" => null,
        ['+', ..] when int.TryParse(word, out var ahead) => UtilTools.GetTotleSeconds() + ahead,
        _ => int.TryParse(word, out var number) ? number : word,
    };

    /// <summary>
    /// Calls a static operation of the client, or one of the role or of what the client has only once. Arguments at the end may be left out where they have defaults, and "-" stands for nothing.
    /// An object is written as "{'strName':'Coat','time':3}".
    /// </summary>
    [Step("call CLASS.OPERATION [ARGUMENT…]")]
    void Call(string operation, string[] words)
    {
        var dot = operation.IndexOf('.');
        var type = typeof(UIManager).Assembly.GetType($"Vela.Client.{operation[..Math.Max(dot, 0)]}") ?? throw new StepFailed($"there is no class for {operation}");
        var owner = type.IsInstanceOfType(ObjectManager.mRole) ? ObjectManager.mRole : Instance.Find(type);
        foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance))
            if ((method.IsStatic || owner is not null) && method.Name == operation[(dot + 1)..] && Arguments(method, words) is { } arguments)
            {
                method.Invoke(method.IsStatic ? null : owner, BindingFlags.DoNotWrapExceptions, null, arguments, null);
                game.Frame();
                return;
            }
        throw new StepFailed($"{operation} doesn't take that");
    }

    static object?[]? Arguments(MethodInfo method, string[] words)
    {
        var parameters = method.GetParameters();
        if (words.Length > parameters.Length || parameters.Skip(words.Length).Any(static p => !p.HasDefaultValue))
            return null;
        var arguments = new object?[parameters.Length];
        for (var i = 0; i < arguments.Length; i++)
            if (i >= words.Length)
                arguments[i] = parameters[i].DefaultValue;
            else if (!Fits(words[i], parameters[i].ParameterType, ref arguments[i]))
                return null;
        return arguments;
    }

    static readonly JsonSerializerOptions WithFields = new() { IncludeFields = true };

    static bool Fits(string word, Type type, ref object? argument)
    {
        if (type.IsEnum)
            return Enum.TryParse(type, word, out argument);
        if (word == "-" && !type.IsValueType)
            return true;
        if (type == typeof(Args))
            argument = word.Split(',');
        else if (word is ['{', ..])
            argument = JsonSerializer.Deserialize(word.Replace('\'', '"'), type, WithFields);
        else if (!typeof(IConvertible).IsAssignableFrom(type))
            return false;
        else
            try
            {
                argument = Convert.ChangeType(word, type, CultureInfo.InvariantCulture);
            }
            catch (FormatException)
            {
                return false;
            }
        return true;
    }
}
