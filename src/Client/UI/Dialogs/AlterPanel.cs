/*
 * The caller passes an AlterParam with its callbacks, and OnOpen keeps it in data. Confirm checks
 * the text against the word filter, then hands it to the caller and closes. Cancel tells the
 * caller too, but the close button just hides the box.
 */
namespace Vela.Client;

/// <summary>A new name, and who wants to know.</summary>
public sealed class AlterParam
{
    public string oldName = "";
    public Action<string>? onConfirmCallBack;
    public Action? onCancleCallBack;
}

/// <summary>Asks for a new name. Opened with an <see cref="AlterParam"/>.</summary>
public class AlterPanel : DialogPanel
{
    const int LongestName = 6;

    InputField input_Content = null!;
    /// <summary>
    /// Null when opened with anything else; the buttons then merely close the box.
    /// </summary>
    AlterParam? data;

    public override void OnInit()
    {
        base.OnInit();
        input_Content = Child<InputField>("input_Content");
        // The field itself stops longer input, so Confirm doesn't check the length.
        input_Content.characterLimit = LongestName;
        BindButton(Child<Button>("btn_Confirm"), Confirm);
        BindButton(Child<Button>("btn_Cancel"), () =>
        {
            data?.onCancleCallBack?.Invoke();
            HideSelf();
        });
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        data = showParams is [AlterParam given, ..] ? given : null;
    }

    void Confirm()
    {
        if (data?.onConfirmCallBack is { } confirmed)
        {
            if (FilterManager.IsContainFilterWords(input_Content.text))
            {
                SystemText.ShowNoneSystemText("CreateRole_RoleNameError", 2);
                // A refused name is cleared and the box stays open for another try; the caller
                // hears nothing.
                input_Content.text = "";
                return;
            }
            confirmed(input_Content.text);
        }
        HideSelf();
    }
}
