namespace Vela.Client;

/// <summary>The small help behind a "?". Opened with a title and a text, in which "\n" begins a new line.</summary>
public class SystemTips : DialogPanel
{
    Text labTitle = null!, labContent = null!;

    public override void OnInit()
    {
        base.OnInit();
        (labTitle, labContent) = (uiComBind!.Get<Text>("title")!, uiComBind.Get<Text>("content")!);
        BindButton(uiComBind.Get<Button>("BtnClose"), HideSelf);
        BindButton(uiComBind.Get<Button>("CloseBtn"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [var title, var content, ..])
            return;
        labTitle.text = title?.ToString() ?? "";
        labContent.text = content?.ToString()?.Replace("\\n", "\n") ?? "";
    }
}
