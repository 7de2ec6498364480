namespace Vela.Client;

/// <summary>The small help behind a "?". Opened with a title and a text, in which "\n" begins a new line.</summary>
public class SystemTips : DialogPanel
{
    Text labTitle = null!, labContent = null!;

    public override void OnInit()
    {
        base.OnInit();
        (labTitle, labContent) = (Child<Text>("title"), Child<Text>("content"));
        BindButton(Child<Button>("BtnClose"), HideSelf);
        BindButton(Child<Button>("CloseBtn"), HideSelf, ButtonAniType.none);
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
